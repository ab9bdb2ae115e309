import { files } from '@/platform/files';
import { getDb } from '@/shared/db/sqlite';
import { FOTO_OFFLINE } from '@/shared/media/folder-foto';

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

const listedPhotos = async () =>
  photosOf(await getDb().all('SELECT foto_local_paths FROM offline_downloads WHERE foto_local_paths IS NOT NULL'));

/**
 * The photos that no row lists and that were there before this time. Popups of the map take theirs over from the image
 * view's cache, and a download that was cut short leaves some.
 */
export async function strayPhotos(before: number): Promise<WithPhotos> {
  const listed = await listedPhotos();
  const stray: string[] = [];
  for (const name of await files.list(FOTO_OFFLINE)) {
    const uri = FOTO_OFFLINE + name;
    const info = listed.has(uri) ? null : await files.info(uri);
    if (info && info.modifiedAt < before) stray.push(uri);
  }
  return { foto_local_paths: JSON.stringify(stray) };
}

/**
 * Deletes the photos that only these rows listed, and returns the space they took. The rows are gone by now: a record
 * pinned anew in the meantime keeps its photos.
 */
export async function deletePhotos(gone: WithPhotos[]): Promise<number> {
  const photos = photosOf(gone);
  if (photos.size === 0) return 0;
  const stillUsed = await listedPhotos();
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
