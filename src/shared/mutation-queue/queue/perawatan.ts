import type { Statements } from '@/platform/database/types';
import { useAuth } from '@/shared/auth/store';
import { IN_JSON_LIST, sqlList } from '@/shared/db/sql';
import { getDb } from '@/shared/db/sqlite';
import { log } from '@/shared/monitoring/log';
import { DAY_MS } from '@/shared/util/durasi';

import { emitRecordChanged } from '../acara';
import { CONFLICT_GIVEN_UP, JENJANG_KONFLIK_MS } from '../jenjang';
import { PATROL_TYPES, putuskanKonflik } from '../lanes';
import { ACCEPTED, GIVEN_UP, RETRY_TIME, UNSETTLED, type MutationQueueRow } from '../row';
import { dropReplaced } from './digantikan';
import { cascadeOfConflict, DROPPED_ON_PHONE, giveUp } from './hasil';
import { REFUSED_RECORD_IDS } from './rekaman';

const MULAI_DAN_HASIL_PATROLI = ['inspeksi_rutin.mulai', 'inspeksi_rutin.hasil'];

/**
 * SQL condition for rows that stay after they were given up, until the officer removes them: work on site can't be done
 * again. These are the new records, with the changes that were dropped because of them. The other rows of a patrol stay with
 * its start and its results. A correction doesn't name its patrol, so one given-up start or result keeps the rows of all its
 * owner's patrols.
 */
const TIDAK_TERULANG = `(resource_id IN ${REFUSED_RECORD_IDS}
  OR (resource_type IN ${sqlList(PATROL_TYPES)} AND user_id IN (
    SELECT user_id FROM mutation_queue WHERE status IN ${sqlList(GIVEN_UP)} AND +type IN ${sqlList(MULAI_DAN_HASIL_PATROLI)})))`;

/**
 * SQL condition for rows that stay as long as those in conflict: these, and what was dropped with them. A retry sends both, or
 * the report would arrive without its submission.
 */
const BERKONFLIK = `(error_category = 'conflict' OR (status = 'dropped' AND last_error LIKE '${DROPPED_ON_PHONE}%' AND EXISTS (
  SELECT 1 FROM mutation_queue AS sebab
  WHERE sebab.resource_id = mutation_queue.resource_id AND +sebab.user_id = mutation_queue.user_id
    AND +sebab.status IN ${sqlList(GIVEN_UP)} AND sebab.error_category = 'conflict')))`;

const GAGAL_DISIMPAN_MS = 7 * DAY_MS;
const KONFLIK_DISIMPAN_MS = 30 * DAY_MS;
const DITERIMA_DISIMPAN_MS = 300_000;

type ConflictRow = Pick<MutationQueueRow, 'id' | 'next_retry_at' | 'conflict_attempts'>;

const idsOf = (rows: readonly ConflictRow[]) => JSON.stringify(rows.map(({ id }) => id));

async function retryConflicts(tx: Statements, rows: readonly ConflictRow[], now: number): Promise<void> {
  await tx.run(
    `UPDATE mutation_queue SET status = 'pending', next_retry_at = NULL, updated_at = ? WHERE id ${IN_JSON_LIST}`,
    [now, idsOf(rows)],
  );
}

async function scheduleConflict(tx: Statements, { id, conflict_attempts }: ConflictRow, now: number): Promise<void> {
  await tx.run('UPDATE mutation_queue SET next_retry_at = ?, conflict_attempts = ?, updated_at = ? WHERE id = ?', [
    now + JENJANG_KONFLIK_MS[conflict_attempts]!,
    conflict_attempts + 1,
    now,
    id,
  ]);
}

async function giveUpConflict(tx: Statements, { id }: ConflictRow, now: number): Promise<void> {
  const row = await tx.first<MutationQueueRow>(
    `UPDATE mutation_queue
     SET status = 'failed_permanent', last_error = ? || COALESCE(last_error, 'konflik'), updated_at = ?
     WHERE id = ? RETURNING *`,
    [CONFLICT_GIVEN_UP, now, id],
  );
  if (row) await giveUp(tx, row, { cascade: cascadeOfConflict(row.type) });
}

/** Takes every row in conflict one step further: to its next try, to a time for that, or to its end. */
export async function aturSiklusKonflik(now = Date.now()) {
  const { due, unscheduled, exhausted } = await getDb().transaction(async (tx) => {
    const rows = await tx.all<ConflictRow>(
      `SELECT id, conflict_attempts, ${RETRY_TIME} AS next_retry_at
       FROM mutation_queue WHERE status = 'conflict'`,
      [now],
    );
    const those = (decision: ReturnType<typeof putuskanKonflik>) =>
      rows.filter((row) => putuskanKonflik(row, now) === decision);
    const groups = { due: those('pending'), unscheduled: those('jadwalkan'), exhausted: those('failed_permanent') };
    if (groups.due.length > 0) await retryConflicts(tx, groups.due, now);
    for (const row of groups.unscheduled) await scheduleConflict(tx, row, now);
    for (const row of groups.exhausted) await giveUpConflict(tx, row, now);
    return groups;
  });

  const counts = { dicobaUlang: due.length, menyerah: exhausted.length, dijadwalkan: unscheduled.length };
  if (Object.values(counts).some((count) => count > 0)) log.info('mutation queue: siklus konflik', counts);
  return counts;
}

/**
 * Puts rows back whose delivery ended without a result, for instance because the app was killed. The server may have
 * applied them. Without an age it takes all rows in flight; with one, also those that began before the clock was set back.
 */
export async function rescueStuck(olderThanMs?: number): Promise<number> {
  const now = Date.now();
  const { changes: count } = await getDb().run(
    `UPDATE mutation_queue SET status = 'pending', error_category = 'transient', next_retry_at = NULL, updated_at = ?
     WHERE status = 'in_flight' AND (? OR updated_at NOT BETWEEN ? AND ?)`,
    [now, Number(olderThanMs === undefined), now - (olderThanMs ?? 0), now],
  );
  if (count > 0) log.info('mutation queue: rescued stuck in_flight', { count });
  return count;
}

/**
 * Deletes finished rows. Returns how many. Of those that were given up, only the signed-in user's: on a shared phone, the others'
 * wait until their owners have had time to see them.
 */
export async function purgeTerminal(olderThanMs = GAGAL_DISIMPAN_MS, now = Date.now()): Promise<number> {
  const userId = useAuth.getState().user?.id ?? '';
  const { changes: givenUp } = await getDb().run(
    `DELETE FROM mutation_queue
     WHERE user_id = ? AND status IN ${sqlList(GIVEN_UP)}
       AND updated_at < CASE WHEN ${BERKONFLIK} THEN ? ELSE ? END AND NOT ${TIDAK_TERULANG}`,
    [userId, now - Math.max(olderThanMs, KONFLIK_DISIMPAN_MS), now - olderThanMs],
  );
  return givenUp + (await purgeAccepted());
}

/**
 * SQL condition for the rows that the server accepted some minutes ago, and with each one the earlier rows of its record. The
 * clock may have been set back in between, and a create that outlives its edits would show the record as it was before them.
 */
const LEAVING = `baris.status = '${ACCEPTED}' AND EXISTS (
  SELECT 1 FROM mutation_queue AS lain
  WHERE lain.resource_id = baris.resource_id AND lain.rowid >= baris.rowid
    AND +lain.status = '${ACCEPTED}' AND lain.updated_at NOT BETWEEN ? AND ?)`;

/**
 * An edit with rows of evidence stays while a later one waits. It may have taken photos off the server that its author's phone sends
 * again, and without it that would look like the doing of others.
 */
const NEEDED = `baris.payload LIKE '%"eviden":%' AND EXISTS (
  SELECT 1 FROM mutation_queue AS menunggu
  WHERE menunggu.resource_id = baris.resource_id AND menunggu.type = baris.type AND menunggu.rowid > baris.rowid
    AND +menunggu.status IN ${sqlList(UNSETTLED)})`;

/**
 * Deletes the rows that were accepted long enough ago. Only now do they take over from refused ones of their record: a form
 * that still waits for one of those would take its absence for a success. Screens hear of it: until then, work counts as reported
 * even if its report was deleted since. Returns how many.
 */
export async function purgeAccepted(): Promise<number> {
  const now = Date.now();
  const period = [now - DITERIMA_DISIMPAN_MS, now];
  const purged = await getDb().transaction(async (tx) => {
    const replacing = await tx.all<MutationQueueRow>(
      `SELECT * FROM mutation_queue AS baris WHERE ${LEAVING} AND baris.resource_id IN (
         SELECT resource_id FROM mutation_queue WHERE status IN ${sqlList(GIVEN_UP)})`,
      period,
    );
    await dropReplaced(tx, replacing);
    return tx.all<Pick<MutationQueueRow, 'resource_type' | 'resource_id'>>(
      `DELETE FROM mutation_queue AS baris WHERE ${LEAVING} AND NOT (${NEEDED}) RETURNING resource_type, resource_id`,
      period,
    );
  });
  const records = new Map(purged.map((row) => [row.resource_id, row.resource_type]));
  for (const [resourceId, resourceType] of records) emitRecordChanged({ resourceType, resourceId, where: 'outbox' });
  return purged.length;
}
