import { gabungTeks } from '@/shared/util/teks';

import type { HasilBuatWo } from '../kirim';
import { ringkasHasilMassal, type RingkasanMassal } from '../massal';
import { sebutKode } from './isian';
import { labelPeranPenerima } from './tetapan';

type Hasil = HasilBuatWo<{ kode: string }>;

/** What the user is told after work orders were asked for. */
export interface KabarWo {
  /** A dialog. Null when all went well: then whoever opened the sheet says so. */
  dialog: RingkasanMassal | null;
  /** What was made, in a few words. Null when nothing was: then the form stays for another try. */
  selesai: string | null;
}

const kodeTanpaPenerima = ({ dibuat }: Hasil) =>
  dibuat.filter(({ penerimaAktif }) => penerimaAktif === 0).map(({ kode }) => kode);

/** Those that say what the form held at an earlier try. */
const kodeIsianLama = ({ dibuat }: Hasil) =>
  dibuat.filter(({ ditemukan }) => ditemukan?.isianLama).map(({ kode }) => kode);

/** The server may have made work orders although its answer was lost. */
export const KABAR_BELUM_PASTI: RingkasanMassal = {
  judul: 'Work Order mungkin sudah dibuat',
  pesan: 'Jawaban server tidak sampai. Periksa daftar Work Order dulu sebelum mencoba lagi.',
};

/** The next try looks for the work order before it asks for one. Without that try, its photos would stay behind. */
const ULANGI_TEMUAN =
  'Jawaban server tidak sampai. Ketuk Buat WO sekali lagi. Kalau sudah dibuat, Work Order-nya tidak akan dobel.';

/** For who opens the form after the app has ended while it made these. */
export const kabarSudahDibuat = (dibuat: readonly { kode: string }[]): string =>
  `Work Order terakhir Anda sudah dibuat: ${sebutKode(dibuat)}.`;

/** For one finding, from its own screen. */
export function kabarSatuWo(hasil: Hasil, peran: string): KabarWo {
  const [satu] = hasil.hasil;
  if (!satu?.ok) {
    if (hasil.adaYangTidakPasti) {
      return { dialog: { judul: KABAR_BELUM_PASTI.judul, pesan: ULANGI_TEMUAN }, selesai: null };
    }
    const pesan = satu?.pesan || 'Periksa koneksi lalu coba lagi.';
    return { dialog: { judul: 'Gagal membuat Work Order', pesan }, selesai: null };
  }
  const kode = satu.kode ?? 'Work Order';
  const pesan = gabungTeks('\n\n', [
    kodeIsianLama(hasil).length > 0 &&
      'Work Order ini sudah dibuat pada percobaan sebelumnya. Isian yang Anda ubah sesudah itu tidak ikut.',
    kodeTanpaPenerima(hasil).length > 0 &&
      `Belum ada akun ${labelPeranPenerima(peran)} aktif di wilayah ini yang bisa menerimanya.`,
    hasil.fotoGagal > 0 && `${hasil.fotoGagal} foto rujukan gagal diunggah — tambahkan lagi lewat web.`,
  ]);
  return { dialog: pesan ? { judul: `${kode} dibuat`, pesan } : null, selesai: kode };
}

/** For several findings, from the task box. */
export function kabarBanyakWo(hasil: Hasil, peran: string): KabarWo {
  const ringkasan = ringkasHasilMassal(hasil.hasil, {
    berhasil: 'WO dibuat',
    judulGagal: hasil.adaYangTidakPasti ? KABAR_BELUM_PASTI.judul : 'Tidak ada WO yang dibuat',
  });
  const kosong = kodeTanpaPenerima(hasil);
  const isianLama = kodeIsianLama(hasil);
  const pesan = gabungTeks('\n\n', [
    ringkasan.pesan,
    isianLama.length > 0 &&
      `Sudah dibuat pada percobaan sebelumnya, tanpa isian yang Anda ubah sesudah itu: ${isianLama.join(', ')}.`,
    kosong.length > 0 && `Belum ada akun ${labelPeranPenerima(peran)} aktif untuk: ${kosong.join(', ')}.`,
    hasil.fotoGagal > 0 && `${hasil.fotoGagal} unggahan foto rujukan gagal — tambahkan lagi lewat web.`,
  ]);
  return {
    dialog: pesan ? { judul: ringkasan.judul, pesan } : null,
    selesai: hasil.dibuat.length > 0 ? ringkasan.judul : null,
  };
}
