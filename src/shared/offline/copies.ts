import type { Statements } from '@/platform/database/types';
import { IN_JSON_LIST } from '@/shared/db/sql';
import { parseJson } from '@/shared/util/json';

import { mergeSnapshotChain, unwrapSnapshot, VERSION_MARK } from './merge-pending';
import { cacheId, copyIds, LIST_SUFFIX, listKind } from './write-cache';

export interface StoredCopy {
  id: string;
  kind: string;
  /** JSON. */
  data: string;
}

/** The copy of a record and the one in its list, as far as they are there. */
export function readCopies(tx: Statements, kind: string, resourceId: string): Promise<StoredCopy[]> {
  const ids = copyIds(kind, resourceId);
  return tx.all<StoredCopy>('SELECT id, kind, data FROM offline_downloads WHERE id IN (?, ?)', ids);
}

/** Puts copies back as they were before a change that is taken back. One that was written after `until` stays as it is. */
export async function restoreCopies(
  tx: Statements,
  copies: readonly StoredCopy[],
  until = Number.MAX_SAFE_INTEGER,
): Promise<void> {
  const sql = 'UPDATE offline_downloads SET data = ? WHERE id = ? AND pinned_at <= ?';
  for (const { id, data } of copies) await tx.run(sql, [data, id, until]);
}

/** Notes that the copies of a record hold what the server has just answered. Photos that arrived since `askedAt` may be missing. */
export async function markRead(tx: Statements, kind: string, resourceId: string, askedAt: number): Promise<void> {
  const ids = copyIds(kind, resourceId);
  await tx.run('UPDATE offline_downloads SET pinned_at = ?, read_at = ? WHERE id IN (?, ?)', [
    Date.now(),
    askedAt,
    ...ids,
  ]);
}

/** Notes that the server has got something from this phone which the copies of the record lack, such as a photo. */
export async function markLacking(tx: Statements, kind: string, resourceId: string): Promise<void> {
  const ids = copyIds(kind, resourceId);
  await tx.run('UPDATE offline_downloads SET outdated_at = ?, read_at = NULL WHERE id IN (?, ?)', [Date.now(), ...ids]);
}

/** Lays a queued change over a copy. Returns null for a copy that can't be read. */
export function changedCopy({ kind, data }: StoredCopy, snapshot: unknown): unknown {
  const copy = parseJson(data);
  if (copy === undefined) return null;
  const merged = mergeSnapshotChain([copy, snapshot, { [VERSION_MARK]: undefined }]);
  return kind.endsWith(LIST_SUFFIX) ? unwrapSnapshot(merged) : merged;
}

const writeBefore = (tx: Statements, mutationId: string, copies: readonly StoredCopy[], onConflict: string) =>
  tx.run(`INSERT OR ${onConflict} INTO copies_before (mutation_id, copies) VALUES (?, ?)`, [
    mutationId,
    JSON.stringify(copies),
  ]);

/** Notes the copies as they are before a change. An edit that is folded into a waiting one has that one's note. */
export async function noteCopies(tx: Statements, mutationId: string, copies: readonly StoredCopy[]): Promise<void> {
  if (copies.length > 0) await writeBefore(tx, mutationId, copies, 'IGNORE');
}

/** The copies as they were before these changes, by the changes' ids. */
export async function readNotes(tx: Statements, mutationIds: readonly string[]): Promise<Map<string, StoredCopy[]>> {
  const notes = await tx.all<{ mutation_id: string; copies: string }>(
    `SELECT mutation_id, copies FROM copies_before WHERE mutation_id ${IN_JSON_LIST}`,
    [JSON.stringify(mutationIds)],
  );
  return new Map(notes.map(({ mutation_id, copies }) => [mutation_id, (parseJson(copies) ?? []) as StoredCopy[]]));
}

/** A waiting change, with what it shows. */
export interface QueuedSnapshot {
  id: string;
  snapshot: unknown;
}

/** Lays changes over copies, the oldest first, and notes for each one how they were before it. */
async function layOver(
  tx: Statements,
  before: readonly StoredCopy[],
  changes: readonly QueuedSnapshot[],
): Promise<readonly StoredCopy[]> {
  let copies = before;
  for (const { id, snapshot } of changes) {
    if (snapshot === null || snapshot === undefined) continue;
    await writeBefore(tx, id, copies, 'REPLACE');
    copies = copies.map((copy) => ({ ...copy, data: JSON.stringify(changedCopy(copy, snapshot) ?? null) }));
  }
  return copies;
}

interface ServerRecord {
  kind: string;
  resourceId: string;
  record: unknown;
}

/** Notes that the server has answered a record anew while these changes wait. */
export async function noteServerRecord(
  tx: Statements,
  changes: readonly QueuedSnapshot[],
  { kind, resourceId, record }: ServerRecord,
): Promise<void> {
  const copy = (name: string, data: unknown) => ({
    id: cacheId(name, resourceId),
    kind: name,
    data: JSON.stringify(data),
  });
  await layOver(tx, [copy(kind, record), copy(listKind(kind), unwrapSnapshot(record))], changes);
}

/**
 * Takes a change out of the copies of its record, and lays the later ones over them again. Returns false when it isn't known
 * how the copies were before. Run it before the change's row is deleted. Copies that were written after `until` stay.
 */
export async function undoInCopies(
  tx: Statements,
  mutationId: string,
  later: readonly QueuedSnapshot[],
  until?: number,
): Promise<boolean> {
  const sql = 'SELECT copies FROM copies_before WHERE mutation_id = ?';
  const note = await tx.first<{ copies: string }>(sql, [mutationId]);
  if (!note) return false;
  await restoreCopies(tx, await layOver(tx, parseJson(note.copies) as StoredCopy[], later), until);
  return true;
}

/** Changes that were given up while their record was being read must not come back with its copies of then. */
export async function undoGivenUp(tx: Statements, changes: readonly QueuedSnapshot[], readAt: number): Promise<void> {
  const ids = JSON.stringify(changes.map(({ id }) => id));
  const sql = `SELECT id FROM mutation_queue
    WHERE id ${IN_JSON_LIST} AND status NOT IN ('failed_permanent', 'dropped')`;
  const kept = new Set((await tx.all<{ id: string }>(sql, [ids])).map(({ id }) => id));
  const first = changes.findIndex(({ id, snapshot }) => snapshot && !kept.has(id));
  if (first < 0) return;
  const later = changes.slice(first + 1).filter(({ id }) => kept.has(id));
  await undoInCopies(tx, changes[first]!.id, later, readAt);
}
