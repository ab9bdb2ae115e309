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

/** Goes to the server by itself, and soon. */
export const ON_ITS_WAY: readonly MutationStatus[] = ['pending', 'in_flight'];
/** Neither accepted nor given up. Such a row holds back the later rows of its lane. */
export const UNSETTLED: readonly MutationStatus[] = [...ON_ITS_WAY, 'conflict', 'suspect'];
/** Goes again only when somebody retries it by hand. */
export const GIVEN_UP: readonly MutationStatus[] = ['failed_permanent', 'dropped'];
/** The server has said no, for now or for good. The user is notified of these. */
export const REFUSED: readonly MutationStatus[] = [...GIVEN_UP, 'conflict', 'suspect'];
/** Unsettled, or accepted so lately that the replica may not show it yet. */
export const NOT_YET_REPLICATED: readonly MutationStatus[] = [...UNSETTLED, 'sync_scheduled'];
/** What the login screen counts as the work that an account has left on this phone. */
export const LEFT_BEHIND: readonly MutationStatus[] = [...ON_ITS_WAY, 'failed_permanent'];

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

/** SQL condition for a change that creates its record. The server doesn't know the record until it has accepted this. */
export const CREATES_RECORD =
  "(type LIKE '%.create' OR type IN ('inspeksi_rutin.mulai', 'inspeksi_rutin.hasil', 'inspeksi_gardu.simpan'))";

/** When a row may go again; needs the time bound. A wait that began later than now is over: the clock was set back. */
export const TEMPO_ULANG =
  'CASE WHEN updated_at > ? THEN MIN(next_retry_at, 0) ELSE next_retry_at END AS next_retry_at';
