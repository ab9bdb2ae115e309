import { ringkasJumlah, type AntreanAkunLain } from '@/shared/sync/antrean-akun-lain';
import { gabungTeks } from '@/shared/util/teks';

export const AKUN_TIDAK_DIKENAL = 'Akun tidak dikenal';

export const HANYA_PEMILIK =
  'Pekerjaan itu hanya terkirim atas nama pemiliknya — minta pemiliknya masuk sebentar di HP ini saat ada sinyal.';

/** The register on the phone is that of another unit than the user's. Both are written like "ULP KOTA". */
export interface WilayahLain {
  milikWilayahLain: string;
  wilayahSaya: string;
}

/** What somebody who has just signed in must know about the others on this phone. Empty when there is nothing. */
export function pesanHpBersama(akunLain: readonly AntreanAkunLain[], wilayah: WilayahLain | null): string {
  const baris = akunLain.map((akun) => `• ${akun.nama ?? AKUN_TIDAK_DIKENAL}: ${ringkasJumlah(akun)}`);
  return gabungTeks('\n\n', [
    baris.length > 0 &&
      `Ada pekerjaan akun lain yang belum terkirim di HP ini:\n${baris.join('\n')}\n\n${HANYA_PEMILIK}`,
    wilayah &&
      `Data aset di HP ini masih milik ${wilayah.milikWilayahLain}. Data ${wilayah.wilayahSaya} diunduh otomatis saat tersambung ke server; sampai itu, peta dan daftar gardu menampilkan wilayah lain.`,
  ]);
}
