import type { OpsiPemeliharaan } from '@/components/laporan/daftar/DasborPemeliharaan';
import { dimensiRincian, jumlahMaterial, UKURAN_LAPORAN } from '@/components/laporan/daftar/rincian';
import { dimensiAda } from '@/shared/dashboard/saring';
import { subUlpLaporan, type Baris } from '@/shared/laporan/baris-daftar';
import type { PemeliharaanGardu } from '@/shared/schemas/pemeliharaan-gardu';
import { teksTerisi } from '@/shared/util/teks';

export type BarisPemeliharaan = Baris<PemeliharaanGardu>;

const jumlahPekerjaan = ({ itemCount }: BarisPemeliharaan) => itemCount ?? null;

export const DASBOR: OpsiPemeliharaan<BarisPemeliharaan> = {
  subUlp: subUlpLaporan,
  ukuran: UKURAN_LAPORAN,
  jumlahPekerjaan,
  kunciAda: { pekerjaan: 'adaPkj', material: 'adaMat' },
  dimensi: [
    ...dimensiRincian('Pekerjaan'),
    dimensiAda({ pekerjaan: ['Pekerjaan > 0', jumlahPekerjaan] }, 'adaPkj'),
    dimensiAda({ material: ['Material > 0', jumlahMaterial] }, 'adaMat'),
  ],
};

export const judulBaris = ({ kodeGardu, namaGardu, penyulang }: BarisPemeliharaan) =>
  kodeGardu || namaGardu || penyulang || '—';

export const alamatSnapshot = ({ garduSnapshot }: BarisPemeliharaan) =>
  teksTerisi(garduSnapshot?.alamat)?.trim() ?? '—';

/** The first photo from before the work. */
export function fotoSampul({ fotoSebelumUrls, wajibFotoSebelumUrl }: BarisPemeliharaan): string | null {
  return teksTerisi(fotoSebelumUrls?.[0] ?? wajibFotoSebelumUrl);
}
