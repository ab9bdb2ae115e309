import type { WaktuUkur } from '@/features/gardu/aturan/beban';
import type { ModePengukuran } from '@/shared/schemas/pengukuran-gardu';
import { hariWita } from '@/shared/util/wita';

import type { WorkOrder } from '../rekaman';
import { waktuParam } from '../rute';
import { garduSama } from '../tautan';
import { woRowDariItemTugas, type ItemTugas } from './item';
import { ruteMulaiDariDaftar } from './rute';
import { statusTampilDari } from './status';

/** A new report on a substation. A maintenance isn't among them, because it may be other work than what was ordered. */
export interface LaporanGardu {
  modul: 'pengukuran_gardu' | 'penyeimbangan_gardu';
  asetGarduId: string | null;
  /** The day of the work. */
  tanggal: string;
  /** Null fits every order, as does a null mode. */
  waktu?: WaktuUkur | null;
  modeUkur: ModePengukuran | null;
}

const cocok = (diminta: string | null, diisi: string | null = null) => !diminta || !diisi || diminta === diisi;

/** Whether an order asks for readings of this time of day, or of any. */
export const mintaWaktu = ({ waktuUkur }: Pick<WorkOrder, 'waktuUkur'>, waktu?: WaktuUkur | null): boolean =>
  cocok(waktuParam(waktuUkur), waktu);

const statusTampil = ({ status }: WorkOrder) => statusTampilDari('WO', status);

/** Whether a report that names this order can answer it. */
export const masihDijawab = (wo: WorkOrder, waktu?: WaktuUkur | null): boolean =>
  mintaWaktu(wo, waktu) && !['SELESAI', 'DITOLAK_BATAL'].includes(statusTampil(wo) ?? '');

/**
 * The day by which another order must have been given out for a report to answer that in place of this one. A lead can't change an order:
 * he cancels it and makes it anew, maybe after the work.
 */
export function penggantiSampai(wo: WorkOrder, tanggal: string): string {
  const berhenti = statusTampil(wo) === 'DITOLAK_BATAL' ? hariWita(wo.updatedAt) : '';
  return berhenti > tanggal ? berhenti : tanggal;
}

/**
 * The work order that a report answers although it wasn't begun from one: the first in the user's task box that he could start now,
 * and that had been given out by the day of the work.
 */
export function woDijawab(
  kotak: readonly ItemTugas[],
  { modul, asetGarduId, tanggal, waktu, modeUkur }: LaporanGardu,
  role: string | null | undefined,
): WorkOrder | null {
  for (const item of kotak) {
    if (item.jenis !== modul || item.dilaporkan || !garduSama(asetGarduId, item.asetGarduId ?? null)) continue;
    const wo = woRowDariItemTugas(item);
    if (!wo || !mintaWaktu(wo, waktu) || !cocok(wo.modeUkur, modeUkur)) continue;
    if (hariWita(wo.createdAt) <= tanggal && ruteMulaiDariDaftar(item, role)) return wo;
  }
  return null;
}
