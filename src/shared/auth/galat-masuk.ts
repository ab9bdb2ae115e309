import { normalizeError } from '@/shared/api/client';
import { isServersVerdict, serversStatus } from '@/shared/api/http';

import { ResponsLoginTakDikenaliError } from './auth-api';

export const AKUN_NONAKTIF = 'Akun Anda dinonaktifkan. Hubungi admin sistem.';

/** Whether the server failed to check the password, so that the phone may check it offline. */
export function bolehCobaOffline(failure: unknown): boolean {
  const { status, isNetworkError, isServerError } = normalizeError(failure);
  // A page instead of JSON comes from a public Wi-Fi, or from a gateway while the server is away. A 401 stays a refusal.
  const bukanDariServer = status !== undefined && status !== 401 && serversStatus(failure) === undefined;
  return failure instanceof ResponsLoginTakDikenaliError || isNetworkError || isServerError || bukanDariServer;
}

/** The server itself says that the password is wrong. */
export function sandiDitolakServer(failure: unknown): boolean {
  return isServersVerdict(failure, 401);
}

export function galatAkunNonaktif(failure: unknown): boolean {
  const { status, message } = normalizeError(failure);
  return status === 403 && message.toLowerCase().includes('account inactive');
}

/** Says for the log why the password was checked offline. */
export function alasanOffline(failure: unknown): string {
  if (failure instanceof ResponsLoginTakDikenaliError) return 'respons-tak-dikenali';
  const { status } = normalizeError(failure);
  return status === undefined ? 'network' : `server-${status}`;
}
