import { onlineManager, type Query, type QueryClient } from '@tanstack/react-query';

import { LARGE_LIST } from '@/shared/api/large-lists';
import { isPlainObject } from '@/shared/util/json';

/** Rows of this many reports take some 10 MB. */
const HEAVY_ROWS = 2000;
/** Long enough for a look at the screen before and back. */
const UNSEEN_MS = 20_000;

function hasLargeLimit(part: unknown): boolean {
  return isPlainObject(part) && typeof part.limit === 'number' && part.limit >= LARGE_LIST;
}

/** Whether a screen asks here for all that there is, not for a page. */
export const isLargeList = ({ queryKey }: Pick<Query, 'queryKey'>): boolean => queryKey.some(hasLargeLimit);

function isHeavy(query: Query): boolean {
  const data: unknown = query.state.data;
  const lists = isPlainObject(data) ? Object.values(data) : [];
  return isLargeList(query) && lists.some((list) => Array.isArray(list) && list.length >= HEAVY_ROWS);
}

/**
 * Forgets a heavy list soon after its last screen has gone, and at once when the next one arrives: a few of them fill a
 * cheap phone's memory, and Android then ends the app. Without a network they stay, since nothing could replace them.
 */
export function dropUnseenLargeLists(client: QueryClient): () => void {
  const cache = client.getQueryCache();
  const timers = new Map<Query, ReturnType<typeof setTimeout>>();

  function drop(query: Query): void {
    clearTimeout(timers.get(query));
    timers.delete(query);
    if (query.getObserversCount() === 0 && onlineManager.isOnline()) cache.remove(query);
  }

  const unsubscribe = cache.subscribe((event) => {
    const query = event.query as Query;
    if (event.type === 'observerRemoved' && query.getObserversCount() === 0 && isHeavy(query)) {
      clearTimeout(timers.get(query));
      timers.set(
        query,
        setTimeout(() => drop(query), UNSEEN_MS),
      );
    }
    if (event.type === 'updated' && event.action.type === 'success' && isHeavy(query)) {
      for (const other of [...timers.keys()]) if (other !== query) drop(other);
    }
  });
  return () => {
    unsubscribe();
    timers.forEach((timer) => clearTimeout(timer));
  };
}
