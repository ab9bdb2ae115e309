import { focusManager, onlineManager, QueryClient, type Query } from '@tanstack/react-query';

import { appState } from '@/platform/app-state';
import { network } from '@/platform/network';

import { dropUnseenLargeLists, isLargeList } from './large-lists';
import { rereadOutdatedAnswers } from './outdated-answers';

const LARGE_LIST_PAUSE_MS = 300_000;

/** What was read before the clock was set back would count as fresh until the clock has caught up. */
const wasReadAhead = ({ state }: Pick<Query, 'state'>, now = Date.now()) => state.dataUpdatedAt > now;

/** Keeps large lists from being fetched again each time the app returns to the foreground. */
export function mayRefetchOnFocus(query: Pick<Query, 'queryKey' | 'state'>, now = Date.now()): boolean | 'always' {
  if (wasReadAhead(query, now)) return 'always';
  return !isLargeList(query) || now - query.state.dataUpdatedAt > LARGE_LIST_PAUSE_MS;
}

onlineManager.setEventListener((setOnline) =>
  network.subscribe((state) => setOnline(state.isConnected && state.isInternetReachable !== false)),
);
focusManager.setEventListener((setFocused) => appState.subscribe((state) => setFocused(state === 'active')));

/** The app's one cache of server data. */
export const queryClient = new QueryClient({
  defaultOptions: {
    queries: {
      networkMode: 'offlineFirst',
      retry: 2,
      staleTime: 30_000,
      gcTime: 300_000,
      refetchOnReconnect: false,
      refetchOnMount: (query) => (wasReadAhead(query) ? 'always' : true),
      refetchOnWindowFocus: mayRefetchOnFocus,
    },
    mutations: { networkMode: 'always' },
  },
});

dropUnseenLargeLists(queryClient);
rereadOutdatedAnswers(queryClient);
