import type { Statements } from '@/platform/database/types';
import { parseJson } from '@/shared/util/json';

import { unwrapSnapshot, withChange } from './merge-pending';
import { copyIds, LIST_SUFFIX, OFFLINE_RETENTION_MS } from './write-cache';

export interface StoredCopy {
  id: string;
  kind: string;
  /** JSON. */
  data: string;
}

/** The copy of a record and the one in its list, as far as they are there, each with its owner. */
export function readCopies(
  tx: Statements,
  kind: string,
  resourceId: string,
): Promise<(StoredCopy & { user_id: string })[]> {
  const ids = copyIds(kind, resourceId);
  return tx.all('SELECT id, kind, data, user_id FROM offline_downloads WHERE id IN (?, ?)', ids);
}

/** Writes copies anew, without saying that they are newer. One that was written after `until` stays as it is. */
export async function restoreCopies(
  tx: Statements,
  copies: readonly StoredCopy[],
  until = Number.MAX_SAFE_INTEGER,
): Promise<void> {
  const sql = 'UPDATE offline_downloads SET data = ? WHERE id = ? AND pinned_at <= ?';
  for (const { id, data } of copies) await tx.run(sql, [data, id, until]);
}

/** Keeps the copies of a record for as long as if it had just been read. */
export async function keepCopiesLonger(tx: Statements, kind: string, resourceId: string): Promise<void> {
  await tx.run(
    `UPDATE offline_downloads SET expires_at = MAX(COALESCE(expires_at, 0), ?)
     WHERE id IN (?, ?) AND auto_pinned = 0`,
    [Date.now() + OFFLINE_RETENTION_MS, ...copyIds(kind, resourceId)],
  );
}

/** Notes that the server has got something from this phone which the copies of the record lack, such as a photo. */
export async function markLacking(tx: Statements, kind: string, resourceId: string): Promise<void> {
  const ids = copyIds(kind, resourceId);
  await tx.run('UPDATE offline_downloads SET outdated_at = ?, read_at = NULL WHERE id IN (?, ?)', [Date.now(), ...ids]);
}

/** Has the copies of a record name one of its photos by the server's address, and no longer by a file that leaves this phone. */
export async function nameByAddress(
  tx: Statements,
  { kind, resourceId }: { kind: string; resourceId: string },
  { file, address }: { file: string; address: string },
): Promise<void> {
  const texts = [file, address].map((text) => JSON.stringify(text));
  const sql = 'UPDATE offline_downloads SET data = REPLACE(data, ?, ?) WHERE id IN (?, ?)';
  await tx.run(sql, [...texts, ...copyIds(kind, resourceId)]);
}

/** Lays a change over a copy. Returns null for a copy that can't be read. */
export function changedCopy({ kind, data }: StoredCopy, change: unknown): unknown {
  const copy = parseJson(data);
  if (copy === undefined) return null;
  const changed = withChange(copy, change);
  return kind.endsWith(LIST_SUFFIX) ? unwrapSnapshot(changed) : changed;
}
