import { IN_JSON_LIST, sqlList } from '@/shared/db/sql';
import { getDb } from '@/shared/db/sqlite';

import { forgetLists } from './list-cache';
import { deletePhotos, type WithPhotos } from './pinned-photos';
import { LIST_SUFFIX } from './write-cache';

/** Which of a user's copies are still wanted. */
export interface WantedCopies {
  kinds: readonly string[];
  /** Only copies whose id begins so are looked at. */
  prefix?: string | null;
  /** The ids that stay. */
  keep: readonly string[];
}

/**
 * Deletes the copies and pins that are no longer wanted, all or none. A list that was to be kept before this call is not
 * written any more, so keep the new one after it.
 */
export async function pruneCopies(userId: string, wanted: readonly WantedCopies[]): Promise<void> {
  if (wanted.length === 0) return;
  for (const kind of wanted.flatMap(({ kinds }) => kinds)) forgetLists(kind.replace(LIST_SUFFIX, ''));
  const gone = await getDb().transaction(async (tx) => {
    const deleted: WithPhotos[][] = [];
    for (const { kinds, prefix = null, keep } of wanted) {
      deleted.push(
        await tx.all<WithPhotos>(
          `DELETE FROM offline_downloads
           WHERE user_id = ? AND kind IN ${sqlList(kinds)} AND substr(resource_id, 1, ?) = ?
             AND resource_id NOT ${IN_JSON_LIST}
           RETURNING foto_local_paths`,
          [userId, prefix?.length ?? 0, prefix ?? '', JSON.stringify(keep)],
        ),
      );
    }
    return deleted.flat();
  });
  await deletePhotos(gone);
}
