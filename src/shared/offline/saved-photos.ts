import { useAuth } from '@/shared/auth/store';
import { getDb } from '@/shared/db/sqlite';
import { parseJson } from '@/shared/util/json';

import { offlineFotoPath } from './foto-offline';
import { photoAddress, photosOfRecord, type RecordPhoto } from './record-photos';
import { readPaths, type OfflineDownloadRow } from './row';

export interface SavedPhoto extends RecordPhoto {
  kind: string;
  resourceId: string;
  /** The file on this phone. */
  uri: string;
}

type Row = Pick<OfflineDownloadRow, 'kind' | 'resource_id' | 'data' | 'foto_local_paths'>;

/** The photos that came to the phone with the signed-in user's saved records. */
export async function savedPhotos(): Promise<SavedPhoto[]> {
  const rows = await getDb().all<Row>(
    `SELECT kind, resource_id, data, foto_local_paths FROM offline_downloads
     WHERE user_id = ? AND foto_local_paths IS NOT NULL`,
    [useAuth.getState().user?.id ?? ''],
  );
  return rows.flatMap(({ kind, resource_id: resourceId, data, foto_local_paths }) => {
    const there = new Set(readPaths(foto_local_paths));
    return photosOfRecord(parseJson(data)).flatMap((photo) => {
      const address = photoAddress(kind, resourceId, photo);
      const uri = address && offlineFotoPath(address);
      return uri && there.has(uri) ? [{ ...photo, kind, resourceId, uri }] : [];
    });
  });
}
