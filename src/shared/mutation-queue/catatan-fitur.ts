import type { Statements } from '@/platform/database/types';

import type { MutationQueueRow } from './row';

/**
 * A feature that keeps records of its own on the phone beside the outbox, such as the sessions of patrols. When a user deletes
 * a change by hand, these must lose it too, or they would show as sent what was never sent. They may also know what a retry
 * has to send besides.
 */
export interface CatatanFitur {
  resourceTypes: readonly string[];
  /** Runs the whole deletion while nobody else changes those records. */
  dalamGiliran: <Hasil>(hapus: () => Promise<Hasil>) => Promise<Hasil>;
  /**
   * Takes the deleted changes out of the records, within the transaction that deletes the rows; they are still there, and may
   * be another user's than the one who is signed in. The function that it returns runs after the commit.
   */
  keluarkan: (tx: Statements, rows: readonly MutationQueueRow[]) => Promise<() => void>;
  /** Sends a refused change again by the feature's own rules. False leaves it to the rules for all others. */
  ulangi?: (row: MutationQueueRow) => Promise<boolean>;
}

const semua = new Set<CatatanFitur>();

/** Registers a feature. Returns the function that undoes it. */
export function ikutiPenghapusan(catatan: CatatanFitur): () => void {
  semua.add(catatan);
  return () => void semua.delete(catatan);
}

export const catatanFitur = (resourceType: string): CatatanFitur | undefined =>
  [...semua].find(({ resourceTypes }) => resourceTypes.includes(resourceType));
