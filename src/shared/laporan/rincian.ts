import { bagiPer } from '@/shared/util/bagi';
import { gabungTeks } from '@/shared/util/teks';

type Teks = string | null;

/** A work item of a maintenance report, as a record, a list or a form has it. */
export interface Pekerjaan {
  kategoriPkr?: Teks;
  jenisPkr?: Teks;
  item?: Teks;
  tindakan?: Teks;
}

/** "Trafo · Minyak". */
export function golonganPekerjaan({ kategoriPkr, jenisPkr }: Pekerjaan): string {
  return gabungTeks(' · ', [kategoriPkr?.trim(), jenisPkr?.trim()]);
}

/** The most exact name that a work item has. */
export function namaPekerjaan(baris: Pekerjaan): string {
  return baris.item?.trim() || golonganPekerjaan(baris) || baris.tindakan?.trim() || '—';
}

export interface KelompokTindakan<Baris> {
  label: string;
  baris: Baris[];
}

/** Work items by their action, whatever its case. The first item of each decides the group's place and label. */
export function perTindakan<Baris extends Pekerjaan>(items: readonly Baris[]): KelompokTindakan<Baris>[] {
  const kelompok = bagiPer(items, ({ tindakan }) => tindakan?.trim().toLowerCase() ?? '');
  return [...kelompok.values()].map((baris) => ({ label: baris[0].tindakan?.trim() || 'Belum diisi', baris }));
}
