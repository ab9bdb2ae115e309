import { files } from '@/platform/files';
import { getDb } from '@/shared/db/sqlite';

import { readPaths, type OfflineDownloadRow } from './row';

export type WithPhotos = Pick<OfflineDownloadRow, 'foto_local_paths'>;

export const photosOf = (rows: WithPhotos[]) => new Set(rows.flatMap((row) => readPaths(row.foto_local_paths) ?? []));

/** The photo files of running downloads. No row lists them yet, but a clean-up must leave them alone. */
const claims = new Set<readonly string[]>();

/** Keeps files from being deleted until the returned function is called. */
export function claimPhotos(uris: readonly string[]): () => void {
  claims.add(uris);
  return () => void claims.delete(uris);
}

/**
 * Deletes the photos that only these rows listed, and returns the space they took. The rows are gone by now: a record
 * pinned anew in the meantime keeps its photos.
 */
export async function deletePhotos(gone: WithPhotos[]): Promise<number> {
  const photos = photosOf(gone);
  if (photos.size === 0) return 0;
  const stillUsed = photosOf(
    await getDb().all('SELECT foto_local_paths FROM offline_downloads WHERE foto_local_paths IS NOT NULL'),
  );
  let freedBytes = 0;
  for (const uri of photos) {
    if (stillUsed.has(uri) || [...claims].some((claim) => claim.includes(uri))) continue;
    try {
      const size = (await files.info(uri))?.size ?? 0;
      await files.remove(uri);
      freedBytes += size;
    } catch {
      // Signing out deletes the whole folder.
    }
  }
  return freedBytes;
}
