import { useCallback, useEffect, useState } from 'react';

import { useAuth } from '@/shared/auth/store';
import { getDb } from '@/shared/db/sqlite';
import { usePolling } from '@/shared/network/polling';
import { sidikBaris } from '@/shared/util/pembanding';

import { downloadForOffline, type OfflineDownloadOptions } from './download';
import type { OfflineDownload } from './row';
import { isSaved, listOfflineForUser, savedIds, unpinOffline, updateLastAccessed } from './service';
import { cacheId } from './write-cache';

interface DownloadState {
  isPending: boolean;
  error: unknown;
}

/** `mutate` also rejects with what it keeps in `error`. */
export function useDownloadOffline() {
  const [state, setState] = useState<DownloadState>({ isPending: false, error: null });
  const mutate = useCallback(async (kind: string, resourceId: string, options?: OfflineDownloadOptions) => {
    setState({ isPending: true, error: null });
    try {
      const pinned = await downloadForOffline(kind, resourceId, options);
      setState({ isPending: false, error: null });
      return pinned;
    } catch (error) {
      setState({ isPending: false, error });
      throw error;
    }
  }, []);
  return { ...state, mutate, unpin: unpinOffline };
}

/** A database that can't be read is asked less and less often, like one in which nothing happens. */
const orUnchanged = (poll: () => Promise<boolean>) => () => poll().catch(() => false);

/** Whether the signed-in user has saved a record for offline use. False until that is known. */
export function useIsOfflineDownloaded(
  kind: string,
  resourceId: string | null | undefined,
  intervalMs = 1000,
): boolean {
  const userId = useAuth((state) => state.user?.id);
  const id = resourceId ? `${userId} ${cacheId(kind, resourceId)}` : null;
  const [seen, setSeen] = useState<string | null>(null);

  usePolling(
    orUnchanged(async () => {
      const now = (await isSaved(kind, resourceId ?? '')) ? id : null;
      setSeen(now);
      return now !== seen;
    }),
    intervalMs,
    {
      enabled: id !== null,
      maxIntervalMs: Math.max(8 * intervalMs, 8000),
      pauseWhenBlurred: true,
      resetKey: id,
    },
  );
  return id !== null && seen === id;
}

const NO_IDS: ReadonlySet<string> = new Set();

/** The ids of the records of a kind that the signed-in user has saved for offline use. The same set while none changes. */
export function useSavedIds(kind: string, intervalMs = 2000): ReadonlySet<string> {
  const userId = useAuth((state) => state.user?.id);
  const scope = `${userId} ${kind}`;
  const [read, setRead] = useState({ scope, ids: NO_IDS });

  usePolling(
    orUnchanged(async () => {
      const ids = await savedIds(kind);
      if (read.scope === scope && [...read.ids].join() === [...ids].join()) return false;
      setRead({ scope, ids });
      return true;
    }),
    intervalMs,
    { maxIntervalMs: Math.max(8 * intervalMs, 16_000), pauseWhenBlurred: true, resetKey: scope },
  );
  return read.scope === scope ? read.ids : NO_IDS;
}

/** All that tells a changed row from an unchanged one, without reading records of many kilobytes. */
const LIGHT_COLUMNS = [
  'id',
  'pinned_at',
  'last_accessed_at',
  'expires_at',
  'auto_pinned',
  'data_length',
  'paths_length',
] as const;
const LIGHT_QUERY = `
  SELECT id, pinned_at, last_accessed_at, expires_at, auto_pinned,
         LENGTH(data) AS data_length, LENGTH(foto_local_paths) AS paths_length
  FROM offline_downloads WHERE user_id = ? AND kind = COALESCE(?, kind) ORDER BY pinned_at DESC`;

type LightRow = Record<(typeof LIGHT_COLUMNS)[number], string | number | null>;
const NONE: OfflineDownload[] = [];

/**
 * What the signed-in user has on this phone, the newest first. Keeps its identity while nothing changes.
 * @public The app itself doesn't call it.
 */
export function useOfflineList({ kind }: { kind?: string } = {}, intervalMs = 2000): OfflineDownload[] {
  const userId = useAuth((state) => state.user?.id);
  const scope = `${userId} ${kind}`;
  const [read, setRead] = useState({ scope: '', fingerprint: '', rows: NONE });

  usePolling(
    orUnchanged(async () => {
      const light = await getDb().all<LightRow>(LIGHT_QUERY, [userId ?? '', kind ?? null]);
      const fingerprint = sidikBaris(light, LIGHT_COLUMNS);
      if (read.scope === scope && read.fingerprint === fingerprint) return false;
      setRead({ scope, fingerprint, rows: await listOfflineForUser(kind) });
      return true;
    }),
    intervalMs,
    { maxIntervalMs: Math.max(8 * intervalMs, 16_000), pauseWhenBlurred: true, resetKey: scope },
  );
  return read.scope === scope ? read.rows : NONE;
}

/**
 * Notes that a record is being looked at: what nobody looks at for 30 days is deleted.
 * @public The app itself doesn't call it.
 */
export function useTouchOffline(kind: string, resourceId: string | null | undefined): void {
  useEffect(() => {
    if (resourceId) updateLastAccessed(kind, resourceId).catch(() => {});
  }, [kind, resourceId]);
}
