import { env } from '@/config/env';

function parse(address: string): URL | null {
  try {
    return new URL(address);
  } catch {
    return null;
  }
}

/**
 * Whether the session's token may go along to an address that came with data: only to the app's own servers, told by
 * scheme, host and port.
 */
export function isTrustedApiUrl(address: string, bases: readonly string[] = [env.apiUrl, env.cdnUrl]): boolean {
  // In "https://api\@other" the standard reads the host "api", but Android's image loader goes to "other".
  if (address.includes('\\')) return false;
  const url = parse(address);
  if (!url || url.username || url.password) return false;
  return bases.some((base) => parse(base)?.origin === url.origin);
}
