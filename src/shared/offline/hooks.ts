import { useState } from 'react';

import { useAuth } from '@/shared/auth/store';
import { usePolling } from '@/shared/network/polling';

import { isSaved, savedIds } from './service';
import { cacheId } from './write-cache';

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
