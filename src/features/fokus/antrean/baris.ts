import type { ItemTugas } from '@/features/work-order/tugas/item';
import { rapatkan } from '@/shared/util/teks';
import { toInstant } from '@/shared/util/wita';

import type { KelasAntrean } from './susun';

/** What filters and orders read of a row on an executor's screen. */
export interface BarisDisaring {
  kelas: KelasAntrean;
  jarakM: number | null;
  /** A day in WITA. */
  tenggat: string | null;
  /** Null for a draft that continues no task. */
  tugas: ItemTugas | null;
}

export const SARING_EKSEKUTOR = [
  { kunci: 'semua', label: 'Semua' },
  { kunci: 'workOrder', label: 'Work Order' },
  { kunci: 'terlambat', label: 'Terlambat' },
  { kunci: 'hariIni', label: 'Hari ini' },
  { kunci: 'temuanOpen', label: 'Temuan open' },
  { kunci: 'menunggu', label: 'Menunggu' },
] as const;
/** Drafts are counted, but have no chip. */
export type KunciSaring = (typeof SARING_EKSEKUTOR)[number]['kunci'] | 'draf';

export function cocokSaringEksekutor({ kelas, tugas }: BarisDisaring, kunci: KunciSaring): boolean {
  if (kunci === 'semua') return true;
  if (kunci === 'workOrder') return kelas !== 'temuanOpen' && tugas !== null && !tugas.temuanOpen;
  return kelas === (kunci === 'menunggu' ? 'antre' : kunci);
}

export function hitungSaringEksekutor(baris: readonly BarisDisaring[]): Record<KunciSaring, number> {
  const hitung = (kunci: KunciSaring) => baris.filter((satu) => cocokSaringEksekutor(satu, kunci)).length;
  return {
    semua: baris.length,
    workOrder: hitung('workOrder'),
    terlambat: hitung('terlambat'),
    hariIni: hitung('hariIni'),
    draf: hitung('draf'),
    temuanOpen: hitung('temuanOpen'),
    menunggu: hitung('menunggu'),
  };
}

/** "prioritas" is the order in which the cards come. */
export const LABEL_URUT_EKSEKUTOR = {
  terdekat: 'Terdekat',
  prioritas: 'Prioritas',
  terbaru: 'Terbaru',
  terlama: 'Terlama',
  tenggat: 'Tenggat',
} as const;
export type ModeUrut = keyof typeof LABEL_URUT_EKSEKUTOR;

export function urutBerikutnya(mode: ModeUrut, adaTenggat: boolean): ModeUrut {
  const putaran: readonly ModeUrut[] = [
    'terdekat',
    'prioritas',
    'terbaru',
    'terlama',
    ...(adaTenggat ? ['tenggat' as const] : []),
  ];
  return putaran[putaran.indexOf(mode) + 1] ?? 'terdekat';
}

/** Sorts by a value, the smallest first and rows without one last. What waits for the server stands behind all others. */
function urutkanMenurut<Baris extends BarisDisaring, Nilai extends string | number>(
  baris: readonly Baris[],
  nilai: (satu: Baris) => Nilai | null,
): Baris[] {
  const kunci = baris.map((satu) => ({ satu, antre: Number(satu.kelas === 'antre'), nilai: nilai(satu) }));
  return kunci
    .sort((a, b) => {
      if (a.antre !== b.antre) return a.antre - b.antre;
      if (a.nilai === null || b.nilai === null) return Number(a.nilai === null) - Number(b.nilai === null);
      return Number(a.nilai > b.nilai) - Number(a.nilai < b.nilai);
    })
    .map(({ satu }) => satu);
}

export const urutkanJarak = <Baris extends BarisDisaring>(baris: readonly Baris[]): Baris[] =>
  urutkanMenurut(baris, ({ jarakM }) => jarakM);

export const urutkanTenggat = <Baris extends BarisDisaring>(baris: readonly Baris[]): Baris[] =>
  urutkanMenurut(baris, ({ tenggat }) => tenggat || null);

export function urutkanWaktu<Baris extends BarisDisaring>(baris: readonly Baris[], mode: ModeUrut): Baris[] {
  return urutkanMenurut(baris, ({ tugas }) => {
    const saat = toInstant(tugas?.dibuatPada ?? '').getTime();
    return Number.isNaN(saat) ? null : mode === 'terbaru' ? -saat : saat;
  });
}

/** Whether every typed word stands somewhere in the texts. @public The app itself doesn't call it. */
export function cocokCari(teks: readonly (string | null | undefined)[], kueri: string): boolean {
  const kata = rapatkan(kueri).toLowerCase().split(' ').filter(Boolean);
  if (kata.length === 0) return true;
  const isi = rapatkan(teks.filter(Boolean).join(' ')).toLowerCase();
  return kata.every((satu) => isi.includes(satu));
}
