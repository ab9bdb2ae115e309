import { getDb } from '@/shared/db/sqlite';
import { log } from '@/shared/monitoring/log';

/** The server's ids of each report's parts, by their ids from this phone. They are kept for photos that are queued later. */
const diterima = new Map<string, Map<string, string>>();

export function serverIdOfChild(laporanId: string, tempId: string | null | undefined): string | null {
  return (tempId && diterima.get(laporanId)?.get(tempId)) || null;
}

/**
 * Tells the photos of a report the server's ids of the parts they belong to, and returns how many got a new one. An edit
 * replaces those parts, and the server may give them other ids than before, so the latest answer counts. It names a part by the
 * id that the server has given it last, if the phone knows that.
 */
export async function resolveParentChildIds(
  resourceClientId: string,
  map: Readonly<Record<string, string>>,
): Promise<number> {
  const anak = Object.entries(map);
  if (anak.length === 0) return 0;
  // The ids are remembered before the rows are updated, so that a row that is stored in between finds its id.
  diterima.set(resourceClientId, new Map([...(diterima.get(resourceClientId) ?? []), ...anak]));

  let resolved = 0;
  for (const [tempId, id] of anak) {
    const { changes } = await getDb().run(
      `UPDATE foto_upload_queue SET parent_child_id = ?
       WHERE resource_client_id = ? AND ? IN (parent_child_temp_id, parent_child_id) AND parent_child_id IS NOT ?`,
      [id, resourceClientId, tempId, id],
    );
    resolved += changes;
  }
  if (resolved > 0) log.info('foto queue: parent child id teresolusi', { resourceClientId, resolved });
  return resolved;
}
