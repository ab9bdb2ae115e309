export type MutationStatus =
  | 'pending'
  | 'in_flight'
  /** Accepted by the server. */
  | 'sync_scheduled'
  | 'conflict'
  /** Never written, but whoever reads the outbox takes it for unsettled. */
  | 'suspect'
  | 'failed_permanent'
  /** Cancelled: the record is gone, or an earlier change of it failed for good. */
  | 'dropped';

/** One change that waits for the server. All times are epoch milliseconds. */
export interface MutationQueueRow {
  id: string;
  /** Whose change it is. Only they deliver it. */
  user_id: string;
  /** Such as "temuan.create". */
  type: string;
  resource_type: string;
  resource_id: string;
  /** JSON. */
  payload: string;
  client_action_at: number;
  status: MutationStatus;
  attempts: number;
  conflict_attempts: number;
  /** Null when it may go at once. */
  next_retry_at: number | null;
  last_error: string | null;
  /** "transient" also says that the server may have applied the change although no answer came. */
  error_category: string | null;
  optimistic_applied: 0 | 1;
  /** JSON: the record as screens show it meanwhile. */
  optimistic_snapshot: string | null;
  created_at: number;
  updated_at: number;
}

const ID_PER_PERNYATAAN = 40;

/** Parts small enough for one statement. */
export function perBagian<T>(semua: readonly T[]): T[][] {
  const bagian: T[][] = [];
  for (let awal = 0; awal < semua.length; awal += ID_PER_PERNYATAAN) {
    bagian.push(semua.slice(awal, awal + ID_PER_PERNYATAAN));
  }
  return bagian;
}

/** As many places for bound values as there are values. */
export const tempat = (nilai: readonly unknown[]) => nilai.map(() => '?').join();

/** A change that makes its record: until it is through, the server doesn't know that one. */
export const MEMBUAT_REKAMAN =
  "(type LIKE '%.create' OR type IN ('inspeksi_rutin.mulai', 'inspeksi_rutin.hasil', 'inspeksi_gardu.simpan'))";

/** When a row may go again; needs the time bound. A wait that began later than now is over: the clock was set back. */
export const TEMPO_ULANG =
  'CASE WHEN updated_at > ? THEN MIN(next_retry_at, 0) ELSE next_retry_at END AS next_retry_at';
