import { isTrustedApiUrl } from '@/shared/api/trusted-host';

import { session } from './session';

export type HeaderHttp = Readonly<Record<string, string>>;

let membaca: Promise<string | null> | null = null;

/** The session's token. Callers that ask at the same time share one read, so a screen full of photos costs only one. */
export function bacaTokenBersama(): Promise<string | null> {
  membaca ??= session
    .getToken()
    .catch(() => null)
    .finally(() => (membaca = null));
  return membaca;
}

export function headerDariToken(token: string | null | undefined): HeaderHttp | undefined {
  return token ? { Authorization: `Bearer ${token}` } : undefined;
}

/**
 * The headers for fetching a file whose address came with data: the given ones, or else the session's. Only the app's
 * own servers get any.
 */
export async function headerSesi(url: string, diberikan?: HeaderHttp): Promise<HeaderHttp | undefined> {
  if (!isTrustedApiUrl(url)) return undefined;
  return diberikan && Object.keys(diberikan).length > 0 ? diberikan : headerDariToken(await bacaTokenBersama());
}
