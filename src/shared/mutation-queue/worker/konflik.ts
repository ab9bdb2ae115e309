import { failureText, log } from '@/shared/monitoring/log';

import { transientDelay } from '../jenjang';
import { cascadeOfConflict } from '../queue/hasil';
import type { NewContent } from '../queue/isi-baru';
import { GIVEN_UP, isEditType, isStatusMove, type MutationQueueRow } from '../row';
import type { Verdict } from './jawaban';

/** What the server's record says about a change that the server calls a conflict. */
export type Ruling =
  /** Nothing: the conflict is about something else, or the server doesn't show the record. */
  | { decision: 'none' }
  /** Nothing yet: the record can't be read just now. */
  | { decision: 'unread'; failure: unknown }
  /** The record is already as the change wants it. */
  | { decision: 'done' }
  /** The change fits the newer record, with this content. */
  | { decision: 'again'; content: NewContent }
  /** Somebody else has decided otherwise. With the new content, a retry by hand is the author's own decision. */
  | { decision: 'refused'; content: NewContent; record: unknown; message?: string };

/**
 * Requests for substations have no conflicts of status: in these words the server refuses a move whose starting status has
 * passed.
 */
const STATUS_HAS_PASSED = /tidak valid untuk status/i;

/** The server refuses these for an outage or an inspection that is cancelled already. */
export const CANCELLATIONS: readonly string[] = ['gangguan.batal', 'inspeksi_gardu.batal'];

export const PATROL_DELETION = 'inspeksi_rutin.hapus';
/** The server refuses these for a patrol that somebody has brought there already. */
export const PATROL_MOVES: readonly string[] = [
  'inspeksi_rutin.selesai',
  'inspeksi_rutin.lanjut',
  'inspeksi_rutin.batal',
  'inspeksi_rutin.pulihkan',
  PATROL_DELETION,
];

/** The server refuses it for a result that is gone already. */
export const RESULT_DELETION = 'inspeksi_rutin.hasil_hapus';

function canBeAsked({ row, status, error }: Verdict): boolean {
  if (row.type === RESULT_DELETION) return GIVEN_UP.includes(status) && error?.category === 'deleted_record';
  if ([...CANCELLATIONS, ...PATROL_MOVES].includes(row.type)) return GIVEN_UP.includes(status);
  if (error?.category === 'conflict') return isEditType(row.type) || isStatusMove(row.type);
  return isStatusMove(row.type) && STATUS_HAS_PASSED.test(error?.message ?? '');
}

type Judge = (row: MutationQueueRow) => Promise<Ruling>;

let judge: Judge | null = null;

/** Registered from above, where it is known how each kind of record is read. */
export function setConflictJudge(registered: Judge | null): void {
  judge = registered;
}

/**
 * Asks the record about an edit or a status move in conflict, or about a refused move of an outage, an inspection or a patrol.
 * It is asked until it has answered once in a tick: after a second conflict it isn't the version that the server minds.
 * Whatever the record doesn't settle is left to the ladder of waits.
 */
export async function settleConflict(verdict: Verdict, asked: Set<string>): Promise<Verdict> {
  const { row, error } = verdict;
  if (!judge || !canBeAsked(verdict) || asked.has(row.id)) return verdict;
  asked.add(row.id);
  const askedAt = Date.now();
  const ruling = await judge(row).catch((failure: unknown): Ruling => ({ decision: 'unread', failure }));
  log.info('mutation berkonflik, rekaman dibaca', { id: row.id, type: row.type, decision: ruling.decision });
  switch (ruling.decision) {
    case 'none':
      return verdict;
    case 'unread': {
      asked.delete(row.id);
      const retryAfterMs = transientDelay(row.attempts);
      return { row, status: 'pending', error: { message: failureText(ruling.failure), retryAfterMs } };
    }
    case 'done':
      return { row, status: 'sync_scheduled' };
    case 'again':
      // It counts as a conflict all the same, or two busy phones would never end.
      if (verdict.status !== 'conflict') return { ...verdict, content: ruling.content };
      return { row, status: 'pending', error: { ...error, retryAfterMs: 0 }, content: ruling.content };
    case 'refused': {
      const { content, message = error?.message } = ruling;
      const record = { data: ruling.record, askedAt };
      const cascade = verdict.cascade ?? cascadeOfConflict(row.type);
      return { row, status: 'failed_permanent', error: { category: 'conflict', message }, cascade, content, record };
    }
    default:
      return ruling satisfies never;
  }
}
