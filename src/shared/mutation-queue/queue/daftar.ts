import { sqlList } from '@/shared/db/sql';
import { getDb } from '@/shared/db/sqlite';

import type { Change } from '../isian';
import { ACCEPTED, CAN_BECOME_DRAFT, GIVEN_UP, REFUSED, type MutationQueueRow, type MutationStatus } from '../row';

export interface ActiveMutationRow extends Pick<
  MutationQueueRow,
  | 'id'
  | 'type'
  | 'resource_type'
  | 'resource_id'
  | 'status'
  | 'attempts'
  | 'error_category'
  | 'last_error'
  | 'created_at'
  | 'next_retry_at'
> {
  /** Where a status move leads. */
  target_status: string | null;
  /** A refused new report whose form can be opened again. */
  can_become_draft: 0 | 1;
}

/** In the order of the list. A row that only waits for its turn needs nobody's attention. */
const LISTED: readonly MutationStatus[] = ['in_flight', 'conflict', ...GIVEN_UP];
const RANK = `CASE status ${LISTED.map((status, rank) => `WHEN '${status}' THEN ${rank}`).join(' ')} END`;

/** The changes of every account that are being sent or were refused: by status, and within one the newest first. */
export function listActiveMutationRows(limit = 200): Promise<ActiveMutationRow[]> {
  return getDb().all<ActiveMutationRow>(
    `SELECT id, type, resource_type, resource_id, status, attempts, error_category, last_error, created_at, next_retry_at,
       CASE WHEN json_valid(payload) THEN json_extract(payload, '$.targetStatus') END AS target_status, ${CAN_BECOME_DRAFT} AS can_become_draft
     FROM mutation_queue WHERE status IN ${sqlList(LISTED)} ORDER BY ${RANK}, created_at DESC, id DESC LIMIT ?`,
    [limit],
  );
}

export interface RefusedContent extends Change, Pick<MutationQueueRow, 'id' | 'resource_type' | 'resource_id'> {
  /** What a new report was called among the drafts. */
  draft_title: string | null;
}

/** What a user's refused changes hold. */
export function listRefusedContents(userId: string): Promise<RefusedContent[]> {
  return getDb().all(
    `SELECT id, type, resource_type, resource_id, payload, seen,
       CASE WHEN json_valid(draft) THEN json_extract(draft, '$.title') END AS draft_title
     FROM mutation_queue WHERE user_id = ? AND status IN ${sqlList(REFUSED)}`,
    [userId],
  );
}

/** The undelivered changes that belong to another account than this one, each with its owner. */
export function listMutationsOfOthers(userId: string): Promise<{ id: string; owner: string }[]> {
  return getDb().all(
    `SELECT id, user_id AS owner FROM mutation_queue WHERE status <> '${ACCEPTED}' AND user_id NOT IN (?, '')`,
    [userId],
  );
}
