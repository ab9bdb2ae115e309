import type { SqlValue } from '@/platform/database/types';
import { files } from '@/platform/files';
import { apiClient } from '@/shared/api/client';
import { useAuth } from '@/shared/auth/store';
import { placeholders } from '@/shared/db/sql';
import { getDb } from '@/shared/db/sqlite';
import { failureText, log } from '@/shared/monitoring/log';
import { DAY_MS } from '@/shared/util/durasi';

import { downloadToCache } from './foto-offline';
import { forgetLists } from './list-cache';
import { readPaths, readRow, type OfflineDownload, type OfflineDownloadRow } from './row';
import { defaultExtractFotoUrls, endpointForKind } from './server-record';
import { cacheId } from './write-cache';

const PIN_MS = 30 * DAY_MS;

const signedInUser = () => useAuth.getState().user?.id;

export interface OfflineDownloadOptions {
  /** Default true. */
  includeFoto?: boolean;
  /** Made by a trigger: it stays until it is given an end. */
  autoPinned?: boolean;
  /** How long a pin made by hand is kept. Default 30 days. */
  ttlMs?: number;
  /** Is called for the record instead of asking the server. */
  fetchDetail?: () => unknown;
  extractFotoUrls?: (record: unknown) => string[];
}

/** Given a user, throws unless it is still the same: who signs out has their data wiped, and nothing may arrive late. */
function requireUser(userId = signedInUser()): string {
  if (!userId || userId !== signedInUser()) throw new Error('downloadForOffline: user belum login');
  return userId;
}

/** Pins a record: fetches it with its photos, to be worked with where there is no network. */
export async function downloadForOffline(
  kind: string,
  resourceId: string,
  options: OfflineDownloadOptions = {},
): Promise<OfflineDownload> {
  const { includeFoto = true, autoPinned = false, ttlMs = PIN_MS } = options;
  const { fetchDetail, extractFotoUrls = defaultExtractFotoUrls } = options;
  const userId = requireUser();
  const id = cacheId(kind, resourceId);
  const pinnedAt = Date.now();

  const record = fetchDetail ? await fetchDetail() : (await apiClient.get(endpointForKind(kind, resourceId))).data;
  const urls = includeFoto ? extractFotoUrls(record) : [];
  const paths: string[] = [];
  for (const url of urls.filter(Boolean)) {
    requireUser(userId);
    try {
      paths.push(await downloadToCache(url));
    } catch (failure) {
      log.warn('offline foto download failed', { id, url, err: failureText(failure) });
    }
  }
  requireUser(userId);

  const row: OfflineDownloadRow = {
    id,
    user_id: userId,
    kind,
    resource_id: resourceId,
    data: JSON.stringify(record ?? null),
    foto_local_paths: urls.length > 0 ? JSON.stringify(paths) : null,
    auto_pinned: autoPinned ? 1 : 0,
    pinned_at: pinnedAt,
    last_accessed_at: pinnedAt,
    expires_at: autoPinned ? null : pinnedAt + ttlMs,
  };
  const columns = Object.keys(row);
  await getDb().run(
    `INSERT OR REPLACE INTO offline_downloads (${columns.join()}) VALUES (${placeholders(columns)})`,
    Object.values(row) as SqlValue[],
  );
  log.info('offline download pinned', { id, autoPinned, fotoCount: paths.length });
  return readRow(row);
}

export type WithPhotos = Pick<OfflineDownloadRow, 'foto_local_paths'>;
const photosOf = (rows: WithPhotos[]) => new Set(rows.flatMap((row) => readPaths(row.foto_local_paths) ?? []));

/**
 * Deletes the photos that only these rows listed, and returns the space they took. The rows are gone by now: a record
 * pinned anew in the meantime keeps its photos.
 */
export async function deletePhotos(gone: WithPhotos[]): Promise<number> {
  const photos = photosOf(gone);
  if (photos.size === 0) return 0;
  const stillUsed = photosOf(
    await getDb().all('SELECT foto_local_paths FROM offline_downloads WHERE foto_local_paths IS NOT NULL'),
  );
  let freedBytes = 0;
  for (const uri of photos) {
    if (stillUsed.has(uri)) continue;
    try {
      const size = (await files.info(uri))?.size ?? 0;
      await files.remove(uri);
      freedBytes += size;
    } catch {
      // Signing out deletes the whole folder.
    }
  }
  return freedBytes;
}

export async function unpinOffline(kind: string, resourceId: string): Promise<void> {
  const id = cacheId(kind, resourceId);
  const sql = 'DELETE FROM offline_downloads WHERE id = ? RETURNING foto_local_paths';
  const gone = await getDb().all<WithPhotos>(sql, [id]);
  if (gone.length === 0) return;
  await deletePhotos(gone);
  log.info('offline download unpinned', { id });
}

/** Deletes what has expired, pins and copies alike. */
export async function runCleanup(now = Date.now()): Promise<{ removed: number; freedBytes: number }> {
  const gone = await getDb().all<WithPhotos>(
    `DELETE FROM offline_downloads
     WHERE expires_at <= ? OR (auto_pinned = 0 AND (expires_at IS NULL OR last_accessed_at < ?))
     RETURNING foto_local_paths`,
    [now, now - PIN_MS],
  );
  const removed = gone.length;
  if (removed === 0) return { removed, freedBytes: 0 };
  forgetLists();
  const freedBytes = await deletePhotos(gone);
  log.info('offline downloads cleanup', { removed, freedBytes });
  return { removed, freedBytes };
}

/** Also of a copy, and also after its end: any trace helps where there is no network. */
export async function getOfflineData(kind: string, resourceId: string): Promise<OfflineDownload | null> {
  const userId = signedInUser();
  if (!userId) return null;
  const sql = 'SELECT * FROM offline_downloads WHERE id = ? AND user_id = ?';
  const row = await getDb().first<OfflineDownloadRow>(sql, [cacheId(kind, resourceId), userId]);
  return row && readRow(row);
}

/** The newest first; of all kinds when none is named. */
export async function listOfflineForUser(kind?: string): Promise<OfflineDownload[]> {
  const userId = signedInUser();
  if (!userId) return [];
  const rows = await getDb().all<OfflineDownloadRow>(
    `SELECT * FROM offline_downloads WHERE user_id = ? AND kind = COALESCE(?, kind) ORDER BY pinned_at DESC`,
    [userId, kind ?? null],
  );
  return rows.map(readRow);
}

export async function updateLastAccessed(kind: string, resourceId: string): Promise<void> {
  const sql = 'UPDATE offline_downloads SET last_accessed_at = ? WHERE id = ?';
  await getDb().run(sql, [Date.now(), cacheId(kind, resourceId)]);
}

/** Sets the expiry of an automatic pin, once the work it was made for is done. */
export async function markAutoPinCompleted(kind: string, resourceId: string, ttlMs = 7 * DAY_MS): Promise<void> {
  const sql = 'UPDATE offline_downloads SET auto_pinned = 0, expires_at = ? WHERE id = ?';
  await getDb().run(sql, [Date.now() + ttlMs, cacheId(kind, resourceId)]);
}
