import { useAuth } from '@/shared/auth/store';
import { getDb } from '@/shared/db/sqlite';
import { log } from '@/shared/monitoring/log';
import { adaJaringan } from '@/shared/network/net';
import { DAY_MS } from '@/shared/util/durasi';

import { PIN_MS } from './download';
import { forgetLists } from './list-cache';
import { deletePhotos, strayPhotos, type WithPhotos } from './pinned-photos';
import { HAS_WAITING_CHANGE, IS_KEPT, readDownload, type OfflineDownload, type OfflineDownloadRow } from './row';
import { cacheId, OFFLINE_RETENTION_MS } from './write-cache';

const signedInUser = () => useAuth.getState().user?.id;

export async function unpinOffline(kind: string, resourceId: string): Promise<void> {
  const id = cacheId(kind, resourceId);
  const sql = 'DELETE FROM offline_downloads WHERE id = ? RETURNING foto_local_paths';
  const gone = await getDb().all<WithPhotos>(sql, [id]);
  if (gone.length === 0) return;
  await deletePhotos(gone);
  log.info('offline download unpinned', { id });
}

/**
 * Without a network, all that is still kept gets its full time again: nothing newer can be read, and who works on an island for two weeks
 * needs his tasks on each day. A record of which only this phone has the newest photos (no `read_at`) leaves with these, or it would show
 * the old ones again.
 */
async function renewWithoutNetwork(): Promise<void> {
  if (adaJaringan()) return;
  const now = Date.now();
  const end = now + OFFLINE_RETENTION_MS;
  await getDb().run(
    'UPDATE offline_downloads SET expires_at = ? WHERE read_at IS NOT NULL AND expires_at > ? AND expires_at < ?',
    [end, now, end],
  );
}

/** Deletes what has expired, pins and copies alike, but none that a waiting change needs, and photos that belong to none. */
export async function runCleanup(now = Date.now()): Promise<{ removed: number; freedBytes: number }> {
  await renewWithoutNetwork();
  const gone = await getDb().all<WithPhotos>(
    `DELETE FROM offline_downloads
     WHERE (expires_at <= ? OR (auto_pinned = 0 AND (expires_at IS NULL OR last_accessed_at < ?)))
       AND NOT ${HAS_WAITING_CHANGE}
     RETURNING foto_local_paths`,
    [now, now - PIN_MS],
  );
  const removed = gone.length;
  if (removed > 0) forgetLists();
  const freedBytes = await deletePhotos([...gone, await strayPhotos(now - PIN_MS)]);
  if (removed > 0) log.info('offline downloads cleanup', { removed, freedBytes });
  return { removed, freedBytes };
}

/** Also of a copy, and also after its end: any trace helps where there is no network. */
export async function getOfflineData(kind: string, resourceId: string): Promise<OfflineDownload | null> {
  const userId = signedInUser();
  if (!userId) return null;
  const sql = 'SELECT * FROM offline_downloads WHERE id = ? AND user_id = ?';
  const row = await getDb().first<OfflineDownloadRow>(sql, [cacheId(kind, resourceId), userId]);
  return row && readDownload(row);
}

/** The newest first; of all kinds when none is named. */
export async function listOfflineForUser(kind?: string): Promise<OfflineDownload[]> {
  const userId = signedInUser();
  if (!userId) return [];
  const rows = await getDb().all<OfflineDownloadRow>(
    `SELECT * FROM offline_downloads WHERE user_id = ? AND kind = COALESCE(?, kind) ORDER BY pinned_at DESC`,
    [userId, kind ?? null],
  );
  return rows.map(readDownload);
}

/**
 * Only what has been saved with all its photos, is still kept, and has no newer version that the phone has heard of. A copy
 * that a screen left behind may lack photos.
 */
const IS_SAVED = `user_id = ? AND saved_at IS NOT NULL AND outdated_at IS NULL AND ${IS_KEPT}`;

/** Whether the signed-in user has saved this record for offline use. */
export async function isSaved(kind: string, resourceId: string): Promise<boolean> {
  const sql = `SELECT 1 FROM offline_downloads WHERE id = ? AND ${IS_SAVED}`;
  return (await getDb().first(sql, [cacheId(kind, resourceId), signedInUser() ?? '', Date.now()])) !== null;
}

/** The ids of the records of a kind that the signed-in user has saved for offline use, perhaps only within the last `ms`. */
export async function savedIds(kind: string, ms = Infinity): Promise<Set<string>> {
  const now = Date.now();
  // A time that lies ahead was noted before the clock was set back.
  const sql = `SELECT resource_id FROM offline_downloads
    WHERE kind = ? AND ${IS_SAVED} AND ABS(? - saved_at) < ? ORDER BY resource_id`;
  const rows = await getDb().all<{ resource_id: string }>(sql, [kind, signedInUser() ?? '', now, now, ms]);
  return new Set(rows.map(({ resource_id }) => resource_id));
}

/**
 * When the signed-in user's copies of a kind were read, by the ids of their records. Those that have expired, or of which the
 * phone has heard something newer, are left out.
 */
export async function copyTimes(kind: string): Promise<Map<string, number>> {
  const rows = await getDb().all<{ resource_id: string; pinned_at: number }>(
    `SELECT resource_id, pinned_at FROM offline_downloads
     WHERE kind = ? AND user_id = ? AND outdated_at IS NULL AND ${IS_KEPT}`,
    [kind, signedInUser() ?? '', Date.now()],
  );
  return new Map(rows.map(({ resource_id, pinned_at }) => [resource_id, pinned_at]));
}

export async function updateLastAccessed(kind: string, resourceId: string): Promise<void> {
  const sql = 'UPDATE offline_downloads SET last_accessed_at = ? WHERE id = ?';
  await getDb().run(sql, [Date.now(), cacheId(kind, resourceId)]);
}

/**
 * Sets the expiry of an automatic pin, once the work it was made for is done.
 * @public The app itself doesn't call it.
 */
export async function markAutoPinCompleted(kind: string, resourceId: string, ttlMs = 7 * DAY_MS): Promise<void> {
  const sql = 'UPDATE offline_downloads SET auto_pinned = 0, expires_at = ? WHERE id = ?';
  await getDb().run(sql, [Date.now() + ttlMs, cacheId(kind, resourceId)]);
}
