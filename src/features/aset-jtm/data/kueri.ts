import { useAuth } from '@/shared/auth/store';
import { useNetStore } from '@/shared/network/net';
import { MINUTE_MS } from '@/shared/util/durasi';

export const SEGAR_MS = 5 * MINUTE_MS;
export const DISIMPAN_MS = 30 * MINUTE_MS;

/**
 * The queries of this feature look at the connection themselves. Left to the cache, a retry would wait for the signal,
 * and with it the spinner of whoever asked.
 */
export const TANPA_MENUNGGU = { networkMode: 'always' } as const;

export const useUserId = (): string => useAuth(({ user }) => user?.id ?? '');

export const useTerhubung = (): boolean => useNetStore(({ isConnected }) => isConnected);
