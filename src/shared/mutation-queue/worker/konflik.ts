import { failureMessage, log } from '@/shared/monitoring/log';

import { rulesOf, type Ruling } from '../change-rules';
import { transientDelay } from '../jenjang';
import { cascadeOfConflict } from '../queue/hasil';
import { ACCEPTED, GIVEN_UP, isEditType, isStatusMove } from '../row';
import type { Verdict } from './jawaban';

/**
 * Requests for substations have no conflicts of status: in these words the server refuses a move whose starting status has
 * passed.
 */
const STATUS_HAS_PASSED = /tidak valid untuk status/i;

/** Whether the record may explain why the server hasn't taken a change. Of other types, their feature says when it does. */
function canBeAsked({ row, status, error }: Verdict): boolean {
  if (!isEditType(row.type) && !isStatusMove(row.type)) return GIVEN_UP.includes(status);
  if (error?.category === 'conflict') return true;
  return isStatusMove(row.type) && STATUS_HAS_PASSED.test(error?.message ?? '');
}

/**
 * Asks the record about an edit or a status move in conflict, or about another refused change whose feature has rules for that.
 * It is asked until it has answered once in a tick: after a second conflict it isn't the version that the server minds.
 * Whatever the record doesn't settle is left to the ladder of waits.
 */
export async function settleConflict(verdict: Verdict, asked: Set<string>): Promise<Verdict> {
  const { row, error } = verdict;
  if (!canBeAsked(verdict) || asked.has(row.id)) return verdict;
  const { judge } = await rulesOf(row.type);
  if (!judge) return verdict;
  asked.add(row.id);
  const askedAt = Date.now();
  const ruling = await judge(row, error).catch((failure: unknown): Ruling => ({ decision: 'unread', failure }));
  log.info('mutation berkonflik, rekaman dibaca', { id: row.id, type: row.type, decision: ruling.decision });
  switch (ruling.decision) {
    case 'none':
      return verdict;
    case 'unread': {
      asked.delete(row.id);
      const retryAfterMs = transientDelay(row.attempts);
      return { row, status: 'pending', error: { message: failureMessage(ruling.failure), retryAfterMs } };
    }
    case 'done':
      return { row, status: ACCEPTED };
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
