import { hostPembaruan } from '@/config/pembaruan';

/** Null for a text that is no https address. */
function hostAman(url: string): string | null {
  try {
    const { protocol, hostname } = new URL(url);
    return protocol === 'https:' ? hostname.toLowerCase() : null;
  } catch {
    return null;
  }
}

/** Whether the address gives the package itself, and not the page of a store. */
export const isPackageUrl = (url: string): boolean => hostAman(url) === hostPembaruan.paket;

/** Whether an address from the server may be downloaded or opened at all. */
export function isAllowedUpdateUrl(url: string): boolean {
  return isPackageUrl(url) || hostPembaruan.toko.includes(hostAman(url) ?? '');
}
