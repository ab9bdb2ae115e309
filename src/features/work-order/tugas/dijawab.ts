import type { ItemTugas } from './item';

/** What names some work: its work order, the finding behind it, or both. */
export interface Pekerjaan {
  workOrderId?: string | null;
  temuanId?: string | null;
}

export const pekerjaanTugas = ({ sumber, id, temuanId }: Pick<ItemTugas, 'sumber' | 'id' | 'temuanId'>): Pekerjaan =>
  sumber === 'WO' ? { workOrderId: id, temuanId } : { temuanId: id };

/**
 * Whether a report answers some work. Where both name a work order, the orders decide, and else the finding does. The same
 * substation isn't enough: it may have several orders.
 */
export function menjawab(laporan: Pekerjaan, { workOrderId, temuanId }: Pekerjaan): boolean {
  if (laporan.workOrderId && workOrderId) return laporan.workOrderId === workOrderId;
  return !!temuanId && laporan.temuanId === temuanId;
}
