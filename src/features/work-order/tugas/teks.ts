import { DAY_MS } from '@/shared/util/durasi';
import { gabungTeks } from '@/shared/util/teks';
import { toInstant } from '@/shared/util/wita';

import { LABEL_PRIORITAS_WO } from '../status';
import { formatTenggat } from '../teks';
import type { ItemTugas } from './item';

// What a task's card says.

export const tanpaSegmen = (objek: string): string => objek.replace(/^segmen\s+/i, '');

/** What is to be worked on. Cards have no room for the word "Segmen" before its name. */
export function judulKartuTugas({ objek, sumber, segmen, kodeGardu }: ItemTugas): string {
  return tanpaSegmen(objek) || (sumber === 'TEMUAN' ? segmen : kodeGardu) || '-';
}

/** "Temuan Vegetasi" as "Vegetasi". */
export const jenisPendekTugas = ({ jenisLabel }: ItemTugas): string => jenisLabel.replace(/^temuan\s+/i, '');

/** A normal priority isn't mentioned. */
export const labelPrioritasTugas = ({ prioritas }: ItemTugas): string | null =>
  prioritas && prioritas !== 'NORMAL' ? LABEL_PRIORITAS_WO[prioritas] : null;

/** When it is due, or how long it has been there. */
export function waktuKartuTugas({ tenggat, dibuatPada, terlambat }: ItemTugas, sekarang: number): string | null {
  const hari = Math.floor((sekarang - toInstant(dibuatPada).getTime()) / DAY_MS);
  const umur = hari <= 0 ? 'masuk hari ini' : hari === 1 ? 'masuk kemarin' : `masuk ${hari} hr lalu`;
  const batas = formatTenggat(tenggat);
  const waktu = batas ? `Tenggat ${batas}` : Number.isNaN(hari) ? null : umur;
  return waktu && gabungTeks(' · ', [terlambat && 'Terlambat', waktu]);
}

/** A report of the task was begun and is still being filled in. */
export const adaDrafLaporan = ({ sumber, statusTampil, statusLaporan }: ItemTugas): boolean =>
  sumber === 'WO' && statusTampil === 'DITUGASKAN' && statusLaporan?.toUpperCase() === 'DRAFT';
