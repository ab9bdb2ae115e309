import type { SqlValue, Statements } from '@/platform/database/types';
import { apiClient } from '@/shared/api/client';
import { HttpError, serversStatus } from '@/shared/api/http';
import { isTrustedApiUrl } from '@/shared/api/trusted-host';
import { headerSesi } from '@/shared/auth/header-sesi';
import { useAuth } from '@/shared/auth/store';
import { placeholders } from '@/shared/db/sql';
import { getDb } from '@/shared/db/sqlite';
import { failureText, log } from '@/shared/monitoring/log';
import { DAY_MS } from '@/shared/util/durasi';
import { parseJson } from '@/shared/util/json';

import { downloadToCache, offlineFotoPath, PhotoRefusedError } from './foto-offline';
import { claimPhotos, deletePhotos, photosOf, type WithPhotos } from './pinned-photos';
import { defaultExtractFotoUrls } from './record-photos';
import { readDownload, type OfflineDownload, type OfflineDownloadRow } from './row';
import { detailEndpoint } from './server-record';
import { cacheId, writeCache } from './write-cache';

export const PIN_MS = 30 * DAY_MS;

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
  /** Instead of all photos that the record names. */
  extractFotoUrls?: (record: unknown, kind: string, resourceId: string) => string[];
}

const GONE = [404, 410];

/** A second request: a download keeps nothing of a refusal. Null unless the photo is gone. */
async function refusalOf(url: string): Promise<HttpError | null> {
  const again = await apiClient.get(url, { headers: await headerSesi(url) }).catch((reason: unknown) => reason);
  return again instanceof HttpError && again.status !== undefined && GONE.includes(again.status) ? again : null;
}

const serverAnswers = (): Promise<boolean> =>
  apiClient.get('/api/me', { expectsObject: true }).then(
    () => true,
    (failure: unknown) => serversStatus(failure) !== undefined,
  );

/**
 * Whether there is no such photo any more. A file server says so with a web page, and so does a gateway of all that lies
 * behind it while the server restarts: such a page only counts once the server answers.
 */
async function isPhotoGone(url: string, failure: unknown): Promise<boolean> {
  if (!(failure instanceof PhotoRefusedError && GONE.includes(failure.status))) return false;
  if (!isTrustedApiUrl(url)) return true;
  const refusal = await refusalOf(url);
  if (!refusal?.isPage) return refusal !== null;
  return (await serverAnswers()) && (await refusalOf(url)) !== null;
}

/** Given a user, throws unless it is still the same: who signs out has their data wiped, and nothing may arrive late. */
function requireUser(userId = signedInUser()): string {
  if (!userId || userId !== signedInUser()) throw new Error('downloadForOffline: user belum login');
  return userId;
}

type ReadRecord = (kind: string, resourceId: string) => Promise<unknown>;

let readRecord: ReadRecord = async (kind, resourceId) => (await apiClient.get(detailEndpoint(kind, resourceId))).data;

/**
 * Lets a higher layer read the records that are saved, which knows a record from a mere message, and keeps a copy at once. That one
 * follows what the server accepts while the photos come.
 */
export function setRecordReader(read: ReadRecord): void {
  readRecord = read;
}

/** The photos of one download, as far as they could be had. */
interface Fetched {
  paths: string[];
  /** Why photos are missing that the server has. */
  failures: unknown[];
}

async function fetchPhotos(id: string, userId: string, urls: readonly string[]): Promise<Fetched> {
  const fetched: Fetched = { paths: [], failures: [] };
  for (const url of urls) {
    requireUser(userId);
    try {
      fetched.paths.push(await downloadToCache(url));
    } catch (failure) {
      log.warn('offline foto download failed', { id, url, err: failureText(failure) });
      if (!(await isPhotoGone(url, failure))) fetched.failures.push(failure);
    }
  }
  requireUser(userId);
  return fetched;
}

/**
 * Pins a record: fetches it with its photos, to be worked with where there is no network. It counts as saved once every
 * photo that the server has is on the phone. Otherwise this fails, and keeps the record and the photos that have arrived.
 */
export async function downloadForOffline(
  kind: string,
  resourceId: string,
  options: OfflineDownloadOptions = {},
): Promise<OfflineDownload> {
  const { includeFoto = true, autoPinned = false, ttlMs = PIN_MS } = options;
  const { fetchDetail = () => readRecord(kind, resourceId), extractFotoUrls = defaultExtractFotoUrls } = options;
  const userId = requireUser();
  const id = cacheId(kind, resourceId);
  const pinnedAt = Date.now();

  const record = await fetchDetail();
  const photosNamed = (data: unknown) => extractFotoUrls(data, kind, resourceId).filter(Boolean);
  const urls = photosNamed(record);
  const wanted = includeFoto ? urls : [];
  const release = claimPhotos(wanted.map(offlineFotoPath));
  try {
    const { paths, failures } = await fetchPhotos(id, userId, wanted);
    const row: OfflineDownloadRow = {
      id,
      user_id: userId,
      kind,
      resource_id: resourceId,
      data: JSON.stringify(record ?? null),
      foto_local_paths: includeFoto && urls.length > 0 ? JSON.stringify(paths) : null,
      auto_pinned: autoPinned ? 1 : 0,
      pinned_at: pinnedAt,
      last_accessed_at: pinnedAt,
      expires_at: autoPinned ? null : pinnedAt + ttlMs,
      saved_at: includeFoto || urls.length === 0 ? pinnedAt : null,
      heard: null,
      outdated_at: null,
      read_at: pinnedAt,
    };
    const replaced = await getDb().transaction(async (tx) => {
      if (failures.length > 0) return storePartly(tx, row, record);
      const before = await tx.first<OfflineDownloadRow>('SELECT * FROM offline_downloads WHERE id = ?', [id]);
      if (before?.user_id === userId) keepWhatIsNewer(row, before, (data) => photosNamed(data).every(isIn(urls)));
      await storePin(tx, row);
      return before ? [before] : [];
    });
    if (failures.length > 0) throw failures[0];
    await deletePhotos(replaced);
    log.info('offline download pinned', { id, autoPinned, fotoCount: paths.length });
    return readDownload(row);
  } finally {
    release();
  }
}

const isIn = (all: readonly string[]) => (one: string) => all.includes(one);

/**
 * Photos take their time. A copy that was read or changed since the download began is newer than its record, and what was
 * heard since then still makes the new copy due.
 */
function keepWhatIsNewer(
  row: OfflineDownloadRow,
  before: OfflineDownloadRow,
  isWhole: (data: unknown) => boolean,
): void {
  const sinceThen = (time: number | null) => time !== null && time > row.pinned_at && time <= Date.now();
  row.heard = before.heard;
  if (sinceThen(before.outdated_at)) row.outdated_at = before.outdated_at;
  if (!sinceThen(before.pinned_at)) return;
  row.data = before.data;
  row.pinned_at = before.pinned_at;
  row.read_at = before.read_at;
  if (!isWhole(parseJson(before.data))) row.saved_at = null;
}

async function storePin(tx: Statements, row: OfflineDownloadRow): Promise<void> {
  const columns = Object.keys(row);
  await tx.run(
    `INSERT OR REPLACE INTO offline_downloads (${columns.join()}) VALUES (${placeholders(columns)})`,
    Object.values(row) as SqlValue[],
  );
}

/** Keeps the record as a copy, with its photos beside those that it had, so that they go when the copy goes. */
async function storePartly(tx: Statements, row: OfflineDownloadRow, record: unknown): Promise<WithPhotos[]> {
  const { id, user_id, kind, resource_id, pinned_at } = row;
  await writeCache(tx, user_id, [{ kind, resourceId: resource_id, data: record }], pinned_at);
  const sql = 'SELECT foto_local_paths FROM offline_downloads WHERE id = ?';
  const paths = photosOf([row, ...(await tx.all<WithPhotos>(sql, [id]))]);
  await tx.run('UPDATE offline_downloads SET foto_local_paths = ?, saved_at = NULL WHERE id = ?', [
    JSON.stringify([...paths]),
    id,
  ]);
  return [];
}
