import { FASE_KEYS, perFase, type BacaanUkur, type Fase } from '@/features/pengukuran-gardu/aturan/fase';
import type { SelUkur } from '@/features/pengukuran-gardu/foto';
import { angkaAtauNull } from '@/shared/util/nilai';

/** Every reading and every photo exists twice: before and after the load was moved. */
export const SISI_SEIMBANG = ['sebelum', 'sesudah'] as const;
export type Sisi = (typeof SISI_SEIMBANG)[number];
export type PerSisi<Nilai> = Record<Sisi, Nilai>;

export const LABEL_SISI = { sebelum: 'Sebelum', sesudah: 'Sesudah' } as const;

export function perSisi<Nilai>(buat: (sisi: Sisi) => Nilai): PerSisi<Nilai> {
  return { sebelum: buat('sebelum'), sesudah: buat('sesudah') };
}

/** One of the twelve readings. */
export interface SelSeimbang extends SelUkur {
  sisi: Sisi;
}

export type KolomUkur = `${Fase}${Capitalize<Sisi>}`;

/** The record's column: "rSebelum". */
export const kolomUkur = (fase: Fase, sisi: Sisi): KolomUkur => `${fase}${LABEL_SISI[sisi]}`;

/** "R (sebelum)". */
export const fotoFieldLabel = ({ fase, sisi }: SelSeimbang) => `${fase.toUpperCase()} (${sisi})`;

/** The order of the checks and of the photos: phase first. Columns have the other one, side first. */
export const semuaSel = (daftarFase: readonly Fase[] = FASE_KEYS): SelSeimbang[] =>
  daftarFase.flatMap((fase) => SISI_SEIMBANG.map((sisi) => ({ fase, sisi })));

/** The twelve columns, all those before the work first. */
export function keKolom<Nilai>(nilai: PerSisi<Record<Fase, Nilai>>): Record<KolomUkur, Nilai> {
  const kolom = SISI_SEIMBANG.flatMap((sisi) => FASE_KEYS.map((fase) => [kolomUkur(fase, sisi), nilai[sisi][fase]]));
  return Object.fromEntries(kolom) as Record<KolomUkur, Nilai>;
}

/** A report or one of its directions. The phone's own copies pass no schema, so a column may hold anything. */
export type BarisBacaan = Partial<Record<KolomUkur, unknown>>;

export function sisiJurusan(baris: BarisBacaan, sisi: Sisi): BacaanUkur {
  return perFase((fase) => angkaAtauNull(baris[kolomUkur(fase, sisi)]));
}
