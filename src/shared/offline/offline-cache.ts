import type { Statements } from '@/platform/database/types';
import { useAuth } from '@/shared/auth/store';
import { getDb } from '@/shared/db/sqlite';
import { log } from '@/shared/monitoring/log';
import { parseJson } from '@/shared/util/json';

import { changedCopy, noteCopies, noteServerRecord, readCopies, undoGivenUp, type QueuedSnapshot } from './copies';
import { forgetLists } from './list-cache';
import { unwrapSnapshot } from './merge-pending';
import { deletePhotos, type WithPhotos } from './pinned-photos';
import { namesNewPhoto } from './record-photos';
import { IS_KEPT, STILL_OUTDATED } from './row';
import { cacheId, copyIds, listKind, noteGone, writeCache, type CacheEntry } from './write-cache';

const signedInUser = () => useAuth.getState().user?.id;

/** The copy of a record, and the one that stands for it in a list. */
const bothCopies = (kind: string, resourceId: string, data: unknown): CacheEntry[] => [
  { kind, resourceId, data },
  { kind: listKind(kind), resourceId, data: unwrapSnapshot(data) },
];

interface MutationSnapshot {
  mutationId: string;
  /** The server doesn't know the record until it has accepted this change. */
  creates: boolean;
  resourceType: string;
  resourceId: string;
  snapshot: unknown;
  userId: string;
}

/**
 * Shows a queued change in the copies of its record, within the transaction that queues it: a copy without the change would
 * be the base of the next offline edit. Only a create makes copies where there are none.
 */
export async function cacheMutationSnapshot(tx: Statements, mutation: MutationSnapshot): Promise<void> {
  const { creates, resourceType, resourceId, snapshot, userId } = mutation;
  if (snapshot === null || snapshot === undefined) return;
  const copies = creates ? bothCopies(resourceType, resourceId, snapshot) : await changedCopies(tx, mutation);
  await writeCache(tx, userId, copies, Date.now(), { isOwnChange: true });
}

async function changedCopies(tx: Statements, mutation: MutationSnapshot): Promise<CacheEntry[]> {
  const { mutationId, resourceType, resourceId, snapshot } = mutation;
  const stored = await readCopies(tx, resourceType, resourceId);
  await noteCopies(tx, mutationId, stored);
  return stored.map((copy) => ({ kind: copy.kind, resourceId, data: changedCopy(copy, snapshot) }));
}

/** The server's own record, behind a copy that has waiting changes in it. */
interface Behind {
  /** The oldest first. */
  changes: readonly QueuedSnapshot[];
  record: unknown;
}

const readSaved = (tx: Statements, userId: string, id: string) =>
  tx.first<{ data: string }>(
    'SELECT data FROM offline_downloads WHERE id = ? AND user_id = ? AND saved_at IS NOT NULL',
    [id, userId],
  );

/**
 * A copy that was just read has all that the phone had heard of until then. One that was saved stays due all the same, because
 * what belongs to it is renewed with it, and isn't saved any more if it names a photo that the phone hasn't fetched.
 */
async function renewMarks(tx: Statements, id: string, { dibaca, lacksPhoto }: { dibaca: number; lacksPhoto: boolean }) {
  await tx.run(
    `UPDATE offline_downloads
     SET outdated_at = CASE WHEN saved_at IS NULL THEN ${STILL_OUTDATED} ELSE outdated_at END,
       saved_at = CASE WHEN ? THEN NULL ELSE saved_at END
     WHERE id = ? AND pinned_at = ?`,
    [dibaca, Date.now(), lacksPhoto ? 1 : 0, id, dibaca],
  );
}

interface AsalRekaman {
  /** When the server was asked for the record; by default just now. */
  dibaca?: number;
  behind?: Behind;
}

/** Keeps a record as the server gave it, for its own screen and for its list. */
export async function cacheDetail(
  kind: string,
  resourceId: string,
  data: unknown,
  { dibaca = Date.now(), behind }: AsalRekaman = {},
): Promise<void> {
  const userId = signedInUser();
  if (!userId) return;
  await getDb().transaction(async (tx) => {
    const saved = await readSaved(tx, userId, cacheId(kind, resourceId));
    await writeCache(tx, userId, bothCopies(kind, resourceId, data), dibaca);
    await renewMarks(tx, cacheId(kind, resourceId), {
      dibaca,
      lacksPhoto: saved !== null && namesNewPhoto(kind, resourceId, data, parseJson(saved.data)),
    });
    if (!behind) return;
    await noteServerRecord(tx, behind.changes, { kind, resourceId, record: behind.record });
    await undoGivenUp(tx, behind.changes, dibaca);
  });
}

/**
 * Keeps a record that is about to be changed, as far as there are no copies of it: a phone that was full couldn't keep what it had
 * read. Without a signal, the record would be missing as long as the change waits.
 */
export async function cacheIfMissing(
  tx: Statements,
  userId: string,
  { kind, resourceId, data }: CacheEntry,
): Promise<void> {
  const stored = await readCopies(tx, kind, resourceId);
  const missing = bothCopies(kind, resourceId, data).filter((copy) => !stored.some((one) => one.kind === copy.kind));
  await writeCache(tx, userId, missing, Date.now(), { isOwnChange: true });
}

/** Keeps a record for its own screen only. With the user who fetched it, nothing is kept for the next one. */
export async function simpanSalinan(kind: string, resourceId: string, data: unknown, userId?: string): Promise<void> {
  const owner = signedInUser();
  if (!resourceId || !owner || (userId !== undefined && userId !== owner)) return;
  await writeCache(getDb(), owner, [{ kind, resourceId, data }], Date.now());
}

export interface SalinanOffline {
  data: unknown;
  /** When it was last written, epoch milliseconds. */
  disimpan: number;
}

export async function bacaSalinan(kind: string, resourceId: string): Promise<SalinanOffline | null> {
  const userId = signedInUser();
  if (!userId || !resourceId) return null;
  const row = await getDb().first<{ data: string; pinned_at: number }>(
    `SELECT data, pinned_at FROM offline_downloads
     WHERE id = ? AND user_id = ? AND ${IS_KEPT}`,
    [cacheId(kind, resourceId), userId, Date.now()],
  );
  const data = row && parseJson(row.data);
  return row && data !== undefined ? { data, disimpan: row.pinned_at } : null;
}

/** What changes in a copy. Null leaves it as it is. */
export type UbahSalinan = (data: unknown) => object | null;

/** Changes copies as of this time: what was read later stays, and an answer that was asked for earlier doesn't undo it. */
export async function ubahSalinan(
  userId: string,
  pada: number,
  semua: readonly (readonly [kind: string, id: string, ubah: UbahSalinan])[],
): Promise<void> {
  await getDb().transaction(async (tx) => {
    for (const [kind, resourceId, ubah] of semua) {
      const copies = (await readCopies(tx, kind, resourceId)).flatMap((copy) => {
        const beda = ubah(parseJson(copy.data));
        return beda ? { kind: copy.kind, resourceId, data: changedCopy(copy, beda) } : [];
      });
      await writeCache(tx, userId, copies, pada, { isOwnChange: true });
    }
  });
}

/** Removes the record's own copy, but not its copy in the list. */
export async function buangSalinan(kind: string, resourceId: string): Promise<void> {
  await getDb().run('DELETE FROM offline_downloads WHERE id = ?', [cacheId(kind, resourceId)]);
}

/** Deletes the copies of a record within a transaction. Returns their rows, for `deletePhotos` after the commit. */
export function takeCopies(tx: Statements, kind: string, resourceId: string): Promise<WithPhotos[]> {
  forgetLists(kind);
  const ids = copyIds(kind, resourceId);
  noteGone(ids, Date.now());
  return tx.all<WithPhotos>('DELETE FROM offline_downloads WHERE id IN (?, ?) RETURNING foto_local_paths', ids);
}

export async function removeCached(kind: string, resourceId: string): Promise<void> {
  await deletePhotos(await takeCopies(getDb(), kind, resourceId));
}

/** Returns how many copies and pins of other users were deleted. */
export async function purgeForeignUsers(): Promise<number> {
  const userId = signedInUser();
  if (!userId) return 0;
  const { changes: removed } = await getDb().run('DELETE FROM offline_downloads WHERE user_id <> ?', [userId]);
  if (removed > 0) {
    forgetLists();
    log.info('[offline-cache] buang cache user lain', { removed });
  }
  return removed;
}
