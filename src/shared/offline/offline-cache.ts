import type { Statements } from '@/platform/database/types';
import { useAuth } from '@/shared/auth/store';
import { getDb } from '@/shared/db/sqlite';
import { log } from '@/shared/monitoring/log';
import { parseJson } from '@/shared/util/json';

import { changedCopy, readCopies } from './copies';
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

/** Makes the copies of a new record, within the transaction that queues it. */
export async function cacheMutationSnapshot(
  tx: Statements,
  userId: string,
  { kind, resourceId, data }: CacheEntry,
): Promise<void> {
  await writeCache(tx, userId, bothCopies(kind, resourceId, data), Date.now(), { isOwnChange: true });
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

/** Within a transaction, what `cacheDetail` does. */
export async function keepRecord(
  tx: Statements,
  userId: string,
  { kind, resourceId, data }: CacheEntry,
  dibaca: number,
): Promise<void> {
  const saved = await readSaved(tx, userId, cacheId(kind, resourceId));
  await writeCache(tx, userId, bothCopies(kind, resourceId, data), dibaca);
  await renewMarks(tx, cacheId(kind, resourceId), {
    dibaca,
    lacksPhoto: saved !== null && namesNewPhoto(kind, resourceId, data, parseJson(saved.data)),
  });
}

/** Keeps a record as the server gave it, for its own screen and for its list. `dibaca` is when the server was asked for it. */
export async function cacheDetail(
  kind: string,
  resourceId: string,
  data: unknown,
  { dibaca = Date.now() } = {},
): Promise<void> {
  const userId = signedInUser();
  if (userId) await getDb().transaction((tx) => keepRecord(tx, userId, { kind, resourceId, data }, dibaca));
}

/**
 * Keeps a record as far as there are no copies of it. A phone that was full couldn't keep what it had read, and a new record loses its
 * copies when it is refused. Without a signal, the record would be missing once it is changed, or accepted after all.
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

type Ubahan = readonly [kind: string, id: string, ubah: UbahSalinan];

/** Within a transaction, what `ubahSalinan` does to the copies of one record. */
export async function changeCopies(tx: Statements, pada: number, [kind, resourceId, ubah]: Ubahan): Promise<void> {
  for (const copy of await readCopies(tx, kind, resourceId)) {
    const beda = ubah(parseJson(copy.data));
    const entry = { kind: copy.kind, resourceId, data: beda && changedCopy(copy, beda) };
    await writeCache(tx, copy.user_id, [entry], pada, { isOwnChange: true });
  }
}

/** Changes copies as of this time: what was read later stays, and an answer that was asked for earlier doesn't undo it. */
export async function ubahSalinan(pada: number, semua: readonly Ubahan[]): Promise<void> {
  await getDb().transaction(async (tx) => {
    for (const ubahan of semua) await changeCopies(tx, pada, ubahan);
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
