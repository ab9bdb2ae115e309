import { files } from '@/platform/files';
import { clearImageCaches } from '@/platform/image';
import { getDb } from '@/shared/db/sqlite';
import { failureText, log } from '@/shared/monitoring/log';

/** Left by the photo cache of an earlier version. */
const FOLDER_LAMA = 'foto-cache/';

/** Forgets every photo that was fetched to be shown. Returns how many the old cache had listed. Never fails. */
export async function clearAllCache(): Promise<number> {
  try {
    await clearImageCaches();
  } catch (failure) {
    log.warn('[foto-cache] clearDiskCache failed', { err: failureText(failure) });
  }
  // Addresses refer to photos, so they go first.
  await getDb()
    .run('DELETE FROM foto_cache_urls')
    .catch(() => {});
  const jumlah = await getDb()
    .run('DELETE FROM foto_cache')
    .then(
      ({ changes }) => changes,
      () => 0,
    );
  await files.remove(files.documents + FOLDER_LAMA).catch(() => {});
  return jumlah;
}
