import { prefetchImage } from '@/platform/image';
import { headerSesi } from '@/shared/auth/header-sesi';
import { canonicalizeUrl } from '@/shared/offline/foto-offline';

async function ambil(url: string): Promise<void> {
  await prefetchImage(url, { headers: await headerSesi(url) });
}

/** Fills the disk cache in the background. A photo that fails is simply fetched again when it is shown. */
export function prefetchImages(urls: readonly (string | null | undefined)[]): void {
  for (const url of urls) if (url) ambil(canonicalizeUrl(url)).catch(() => {});
}
