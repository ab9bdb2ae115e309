import { prefetchImage } from '@/platform/image';
import { createQueue } from '@/platform/queue';
import { cobaDuaKali } from '@/shared/api/coba-dua-kali';
import { headerSesi } from '@/shared/auth/header-sesi';
import { useAuth } from '@/shared/auth/store';
import { canonicalizeUrl } from '@/shared/offline/foto-offline';

/**
 * Android reads all pictures on four threads, also a photo that was just taken. Four of these at a time on a weak signal would keep it
 * waiting for minutes.
 */
const giliran = createQueue();

const userKini = () => useAuth.getState().user?.id;

function ambil(url: string): Promise<void> {
  const userId = userKini();
  // Before its turn, so that all photos of a list share one read of the token.
  const headers = headerSesi(url);
  return giliran(() =>
    cobaDuaKali(async () => {
      // Signing out has emptied the cache, and the next user isn't to find these photos there.
      if (userKini() === userId) await prefetchImage(url, { headers: await headers });
    }),
  );
}

/**
 * Fills the disk cache in the background. A photo that fails is simply fetched again when it is shown, or by whoever hears of it through
 * `onFailed`.
 */
export function prefetchImages(urls: readonly (string | null | undefined)[], onFailed?: (url: string) => void): void {
  for (const url of urls) if (url) ambil(canonicalizeUrl(url)).catch(() => onFailed?.(url));
}
