/*
 * Counts tasks per ULP in one pass, keeping a row of counters for each name in a map, and then
 * sorts the rows.
 */
import type { ItemTugas } from './item';
import type { StatusTampil } from './status';

const KOLOM = {
  DITUGASKAN: 'ditugaskan',
  DIKERJAKAN: 'dikerjakan',
  MENUNGGU_PERSETUJUAN: 'menunggu',
  DIKEMBALIKAN: 'ditolak',
  REVISI: 'revisi',
} as const satisfies Partial<Record<StatusTampil, string>>;

/**
 * Null for a status without a column, such as `SELESAI`. Its task still creates the unit's row and
 * can count as late.
 */
const perKolom = (status: StatusTampil) => (Object.hasOwn(KOLOM, status) ? KOLOM[status as keyof typeof KOLOM] : null);

export const TANPA_ULP = 'Tanpa ULP';

export type AngkaUlp = Record<(typeof KOLOM)[keyof typeof KOLOM] | 'terlambat', number>;
export type BarisUlp = { ulp: string } & AngkaUlp;

const NOL: AngkaUlp = { ditugaskan: 0, dikerjakan: 0, menunggu: 0, ditolak: 0, revisi: 0, terlambat: 0 };

/** How far the work of each ULP is. The units where most waits for the team lead come first. */
export function ringkasPerUlp(tugas: readonly ItemTugas[]): BarisUlp[] {
  const perUlp = new Map<string, BarisUlp>();
  for (const { ulp: nama, statusTampil, terlambat } of tugas) {
    const ulp = nama?.trim() || TANPA_ULP;
    // The spread gives each unit its own counters; sharing `NOL` would add all units together.
    const baris = perUlp.get(ulp) ?? { ulp, ...NOL };
    perUlp.set(ulp, baris);
    const kolom = perKolom(statusTampil);
    if (kolom) baris[kolom] += 1;
    if (terlambat) baris.terlambat += 1;
  }
  const menungguTl = ({ menunggu, revisi }: BarisUlp) => menunggu + revisi;
  // Waiting 2 plus revised 1 makes 3 and comes before a unit with 2, however many late tasks that
  // has. Late work, then the name, only breaks ties.
  return [...perUlp.values()].sort(
    (a, b) => menungguTl(b) - menungguTl(a) || b.terlambat - a.terlambat || a.ulp.localeCompare(b.ulp),
  );
}
