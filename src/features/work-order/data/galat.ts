import type { UseQueryResult } from '@tanstack/react-query';

import { normalizeError } from '@/shared/api/client';
import { galatKueri } from '@/shared/api/galat-kueri';

type Kueri = Pick<UseQueryResult, 'error' | 'isPaused' | 'failureReason'>;

/** Why the last read has failed, in words for the user, or null. `apa` names what was read. */
export function pesanGalatWo(kueri: Kueri, apa = 'Work Order'): string | null {
  const galat = galatKueri(kueri);
  if (!galat) return null;
  const { isNetworkError, message } = normalizeError(galat);
  return isNetworkError ? `Tidak bisa memuat ${apa}. Cek koneksi.` : message;
}
