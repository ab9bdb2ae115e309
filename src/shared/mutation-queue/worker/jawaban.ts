import { log } from '@/shared/monitoring/log';

import { kunciUrutan } from '../jalur';
import { JENJANG_KONFLIK_MS, type DeliveryFailure } from '../jenjang';
import type { DeliveryResult } from '../queue/kiriman';
import { GIVEN_UP, type MutationQueueRow } from '../row';

type Teks = string | null;

/** The server's answer to one change. Its shape is the server's claim. */
export interface MutationBatchResult {
  id: string;
  status: string;
  error?: {
    error?: Teks;
    message?: Teks;
    category?: Teks;
    permanent?: boolean | null;
    retryAfterMs?: number;
    hint?: Teks;
  } | null;
  warning?: unknown;
  /** By a name of the server's own: from the phone's temporary ids of child records to the server's. */
  child_id_map?: Record<string, Record<string, string> | null> | null;
}

export interface Putusan extends DeliveryResult {
  /** From the phone's temporary ids of child records to the server's. */
  idAnak?: Record<string, string>;
  /** What was done to the record afterwards can't be done any more. */
  batalkanLanjutan?: boolean;
}

export function normalizeStatus(status: string): 'accepted' | 'conflict' | 'failed' {
  if (['ok', 'success', 'idempotent_replay'].includes(status)) return 'accepted';
  return status === 'conflict' ? 'conflict' : 'failed';
}

/**
 * What becomes of the rows of a batch. A change that was refused because an earlier one of its lane isn't through yet goes
 * again after that one.
 */
export function judgeBatch(
  rows: readonly MutationQueueRow[],
  jawaban: ReadonlyMap<string, MutationBatchResult>,
): Putusan[] {
  const tertahan = new Set<string>();
  return rows.map((row) => {
    const putusan = putuskan(row, jawaban.get(row.id));
    const jalur = kunciUrutan(row);
    if (tertahan.has(jalur) && GIVEN_UP.includes(putusan.status)) {
      return ulang(row, putusan.error);
    }
    if (['pending', 'conflict'].includes(putusan.status)) tertahan.add(jalur);
    return putusan;
  });
}

function putuskan(row: MutationQueueRow, result: MutationBatchResult | undefined): Putusan {
  if (!result) return ulang(row, { category: 'transient', message: 'no result in batch response' });
  const keadaan = normalizeStatus(result.status);
  switch (keadaan) {
    case 'accepted':
      return diterima(row, result);
    case 'conflict':
      return konflik(row, result);
    case 'failed':
      return gagal(row, result);
    default:
      return keadaan satisfies never;
  }
}

export const ulang = (row: MutationQueueRow, error?: DeliveryFailure): Putusan => ({ row, status: 'pending', error });

function diterima(row: MutationQueueRow, { status, warning, child_id_map }: MutationBatchResult): Putusan {
  const { id, type } = row;
  if (warning) log.warn('mutation ok dengan peringatan server', { id, type, resourceId: row.resource_id, warning });
  log.debug('mutation ok', { id, type, replay: status === 'idempotent_replay' });
  const idAnak = Object.values(child_id_map ?? {}).flatMap((map) => Object.entries(map ?? {}));
  return { row, status: 'sync_scheduled', idAnak: Object.fromEntries(idAnak) };
}

const pesan = ({ error }: MutationBatchResult, cadangan: string) => error?.error ?? error?.message ?? cadangan;

function konflik(row: MutationQueueRow, result: MutationBatchResult): Putusan {
  const message = pesan(result, 'conflict');
  const error = { category: 'conflict', message, retryAfterMs: result.error?.retryAfterMs };
  if (row.conflict_attempts < JENJANG_KONFLIK_MS.length) return { row, status: 'conflict', error };
  error.message = `Konflik dengan server tidak selesai otomatis: ${message}`;
  return { row, status: 'failed_permanent', error };
}

function gagal(row: MutationQueueRow, result: MutationBatchResult): Putusan {
  const { hint, retryAfterMs } = result.error ?? {};
  const category = result.error?.category ?? 'validation';
  const message = [pesan(result, 'failed'), hint].filter(Boolean).join(' — ');
  const error = { category, message, retryAfterMs };
  if (!(result.error?.permanent ?? category !== 'transient')) return ulang(row, error);
  const status = category === 'deleted_record' ? 'dropped' : 'failed_permanent';
  return { row, status, error, batalkanLanjutan: true };
}
