import { useAuth } from '@/shared/auth/store';
import { useNetStore } from '@/shared/network/net';
import { MINUTE_MS } from '@/shared/util/durasi';

export const SEGAR_MS = 5 * MINUTE_MS;
export const DISIMPAN_MS = 30 * MINUTE_MS;

/**
 * The queries of this feature check the connection themselves. By default the cache would pause a retry until the signal
 * returns, and a spinner would turn for that long.
 */
export const TANPA_MENUNGGU = { networkMode: 'always' } as const;

export const useUserId = (): string => useAuth(({ user }) => user?.id ?? '');

export const useTerhubung = (): boolean => useNetStore(({ isConnected }) => isConnected);
