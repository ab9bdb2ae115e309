import { normalizeError } from '@/shared/api/client';

import { ResponsLoginTakDikenaliError } from './auth-api';

/** The server couldn't judge the password, so the phone may. */
export function bolehCobaOffline(failure: unknown): boolean {
  const { isNetworkError, isServerError } = normalizeError(failure);
  return failure instanceof ResponsLoginTakDikenaliError || isNetworkError || isServerError;
}

export function galatAkunNonaktif(failure: unknown): boolean {
  const { status, message } = normalizeError(failure);
  return status === 403 && message.toLowerCase().includes('account inactive');
}

/** For the log: why the phone judged instead of the server. */
export function alasanOffline(failure: unknown): string {
  if (failure instanceof ResponsLoginTakDikenaliError) return 'respons-tak-dikenali';
  const { status } = normalizeError(failure);
  return status === undefined ? 'network' : `server-${status}`;
}
