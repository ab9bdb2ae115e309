import type { UseQueryResult } from '@tanstack/react-query';

import { normalizeError } from './client';

type Kueri = Pick<UseQueryResult, 'error' | 'isPaused' | 'failureReason'>;

/**
 * Why a query's last read failed, or null. Without a network a failed query doesn't report an error: it waits for the
 * next try, and `isLoading` is false then. A screen that looks only at `error` would call its empty list complete.
 */
export function galatKueri({ error, isPaused, failureReason }: Kueri): Error | null {
  return error ?? (isPaused ? failureReason : null);
}

/**
 * Why the query has no answer, in words for the band over a list. Copies on the phone that stand in for it would otherwise pass
 * for the whole list, also while the answer is still waited for.
 */
export function pesanGalatDaftar(kueri: Kueri, { dariSalinan = false } = {}): string | null {
  const galat = galatKueri(kueri);
  const { isNetworkError, message } = galat ? normalizeError(galat) : { isNetworkError: true, message: null };
  if (!isNetworkError) return message;
  if (dariSalinan) return 'Tidak bisa muat data. Yang tampak hanya yang tersimpan di HP ini.';
  return galat && 'Tidak bisa muat data. Cek koneksi.';
}

/** Whether a read has failed although the server could be reached. Then nobody needs to look for a signal. */
export const gagalDiServer = (galat: unknown): boolean => !!galat && !normalizeError(galat).isNetworkError;
