import { NO_ANSWER } from '@/shared/api/http';
import { sqlList } from '@/shared/db/sql';

/** The status of a change that the server has accepted, by the name that stored rows have for it. */
export const ACCEPTED = 'sync_scheduled';

export type MutationStatus =
  | 'pending'
  | 'in_flight'
  | typeof ACCEPTED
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
export const NOT_YET_REPLICATED: readonly MutationStatus[] = [...UNSETTLED, ACCEPTED];
/** What the login screen counts as the work that an account has left on this phone. */
export const LEFT_BEHIND: readonly MutationStatus[] = [...ON_ITS_WAY, 'failed_permanent'];

/** Whether a row is the reason why the server fails whole requests. */
export type Blame =
  /** It failed when it was sent alone. So does every row while the server is down. */
  | 'suspected'
  /** The server has worked since, so the row may go with others again. */
  | 'pardoned'
  /** It failed alone once more after its pardon. It goes alone from now on. */
  | 'confirmed';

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
  /** 1 once the server has answered this very row without accepting it. */
  put_off: 0 | 1;
  /** The size of the largest batch that it may go in. Null until the server fails a whole request that holds it. */
  batch_limit: number | null;
  blame: Blame | null;
  optimistic_applied: 0 | 1;
  /** JSON: the record as screens show it meanwhile. */
  optimistic_snapshot: string | null;
  /**
   * JSON. Of an edit, the fields that its author has changed, each with the value that he saw before. Other changes note what their
   * feature needs to complete them: see its `outbox.ts`.
   */
  seen: string | null;
  /**
   * JSON, only of edits: the other fields of their form. They are sent too as long as they can't be old. Null for an edit from before
   * these were noted, or whose record wasn't seen.
   */
  rest: string | null;
  /** JSON, only of creates: the form's draft, so that a refused report can be opened again. */
  draft: string | null;
  created_at: number;
  updated_at: number;
}

const OTHER_CREATES = ['inspeksi_rutin.mulai', 'inspeksi_rutin.hasil', 'inspeksi_gardu.simpan', 'gangguan.catat'];

/** Whether a change creates its record. The server doesn't know the record until it has accepted this change. */
export const createsRecord = (type: string) => type.endsWith('.create') || OTHER_CREATES.includes(type);

/** `createsRecord` as an SQL condition. */
export const CREATES_RECORD = `(type LIKE '%.create' OR type IN ${sqlList(OTHER_CREATES)})`;

export const EDIT_TYPE_SUFFIX = '.edit';

export const isEditType = (type: string) => type.endsWith(EDIT_TYPE_SUFFIX);

export const isStatusMove = (type: string) => type.endsWith('.workflow_transition');

/** `isStatusMove` as an SQL condition. */
export const IS_STATUS_MOVE = "type GLOB '*.workflow_transition'";

/** Whether a change was given up after a plain refusal. After a lost answer or a conflict, the server may have its record. */
export function isRefusedOutright({
  status,
  error_category,
}: Pick<MutationQueueRow, 'status' | 'error_category'>): boolean {
  return GIVEN_UP.includes(status) && error_category !== 'transient' && error_category !== 'conflict';
}

/** SQL condition for a create that `isRefusedOutright` and still has its form's draft. */
export const CAN_BECOME_DRAFT = `(draft IS NOT NULL AND status IN ${sqlList(GIVEN_UP)}
  AND COALESCE(error_category, '') NOT IN ('transient', 'conflict'))`;

/** Whether the server has applied a change, or may have applied it without an answer reaching the phone. */
export const mayBeApplied = ({ status, error_category }: Pick<MutationQueueRow, 'status' | 'error_category'>) =>
  status === 'in_flight' || status === ACCEPTED || error_category === 'transient';

/** `mayBeApplied` as an SQL condition. */
export const MAY_BE_APPLIED = `(status IN ('in_flight', '${ACCEPTED}') OR error_category IS 'transient')`;

/**
 * SQL condition for a change that goes by itself, but that the server doesn't take although it answers: it fails when it gets this change
 * alone, or has put it off again and again. The time of a day ago is bound to it. If the last try had no answer, the change waits for a
 * better signal.
 */
export const IS_STUCK = `(status = 'pending' AND (blame IS NOT NULL OR (put_off = 1 AND attempts > 5)) AND created_at < ?
  AND last_error NOT IN ${sqlList(Object.values(NO_ANSWER))})`;

/**
 * SQL for the time from which a row may go again; the present time is bound to it. A wait that began later than now is
 * over, because the clock has been set back. Whoever renews `updated_at` must therefore renew `next_retry_at` too.
 */
export const RETRY_TIME = 'CASE WHEN updated_at > ? THEN MIN(next_retry_at, 0) ELSE next_retry_at END';
