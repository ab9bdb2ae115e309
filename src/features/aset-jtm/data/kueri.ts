import { useAuth } from '@/shared/auth/store';
import { MINUTE_MS } from '@/shared/util/durasi';

export const SEGAR_MS = 5 * MINUTE_MS;
export const DISIMPAN_MS = 30 * MINUTE_MS;

export const useUserId = (): string => useAuth(({ user }) => user?.id ?? '');
