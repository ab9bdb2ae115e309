import { tulisTanggal } from '@/shared/util/wita';

import type { KomponenHi } from '../rekaman-health-index';

export const LABEL_KATEGORI_HI = {
  BAIK: 'Baik',
  CUKUP: 'Cukup',
  BURUK: 'Buruk',
  KRITIS: 'Kritis',
  TIDAK_DINILAI: 'Tidak dinilai',
} as const;

export type KategoriHi = keyof typeof LABEL_KATEGORI_HI;

export const RENTANG_KATEGORI_HI = { BAIK: '≥ 80', CUKUP: '60 – 79', BURUK: '40 – 59', KRITIS: '< 40' } as const;

export const LABEL_KOMPONEN_HI = {
  beban: 'Pembebanan',
  keseimbangan: 'Keseimbangan beban',
  tegangan: 'Tegangan',
  netral: 'Arus netral',
  temuan: 'Temuan terbuka',
} as const;

/** A missing category, or one that this version doesn't know, counts as not judged. */
export const kunciSaringHi = (kategori: string | null | undefined): KategoriHi =>
  kategori && Object.hasOwn(LABEL_KATEGORI_HI, kategori) ? (kategori as KategoriHi) : 'TIDAK_DINILAI';

export const dalamSkala = (skor: number) => Math.min(100, Math.max(0, skor));

/** "5 Mar 2024", from the date as it is written: a time behind it is ignored. */
export const tanggalHi = (teks: string | null | undefined): string =>
  teks ? (tulisTanggal(teks, { paksa: true }) ?? teks) : '—';

export const yangDinilai = (komponen: readonly KomponenHi[]) =>
  komponen.filter((satu): satu is KomponenHi & { skor: number } => typeof satu.skor === 'number');

const jumlahBobot = (komponen: readonly KomponenHi[]) => komponen.reduce((jumlah, { bobot }) => jumlah + bobot, 0);

/** The weight of a scored component after the components without data have given theirs up. Null when all have data. */
export function bobotEfektif({ skor, bobot }: KomponenHi, semua: readonly KomponenHi[]): number | null {
  const bobotDinilai = jumlahBobot(yangDinilai(semua));
  const dibagiUlang = bobotDinilai > 0 && bobotDinilai < 100;
  return typeof skor === 'number' && dibagiUlang ? Math.round((bobot / bobotDinilai) * 100) : null;
}

/** A component whose score is below `diBawah` keeps the whole index at `maks` or lower. */
const PEMBATAS = [
  { diBawah: 20, maks: 39 },
  { diBawah: 40, maks: 59 },
];

/**
 * Why the index is lower than the weighted mean, when one weak component has capped it. The neutral current never does.
 */
export function catatanPembatas(komponen: readonly KomponenHi[]): string | null {
  const dinilai = yangDinilai(komponen);
  const [terlemah] = dinilai.filter(({ kunci }) => kunci !== 'netral').sort((a, b) => a.skor - b.skor);
  const batas = terlemah && PEMBATAS.find(({ diBawah }) => terlemah.skor < diBawah);
  const bobot = jumlahBobot(dinilai);
  if (!batas || bobot <= 0) return null;
  const rata = dinilai.reduce((jumlah, satu) => jumlah + satu.skor * satu.bobot, 0) / bobot;
  if (rata <= batas.maks) return null;
  return `Dibatasi paling tinggi ${batas.maks} karena ${terlemah.label.toLowerCase()} bernilai ${terlemah.skor} (di bawah ${batas.diBawah}).`;
}
