import { apiClient } from '@/shared/api/client';
import { getDb } from '@/shared/db/sqlite';
import { changedCopy, readCopies, restoreCopies } from '@/shared/offline/copies';
import { unwrapSnapshot } from '@/shared/offline/merge-pending';
import { bacaSalinan } from '@/shared/offline/offline-cache';
import { endpointForKind } from '@/shared/offline/server-record';

/**
 * Notes in the offline copies of a report which number the server has given it. They were written when it was recorded, and
 * a report without a number is shown as one that still waits.
 */
export async function salinNomor(kind: string, resourceId: string): Promise<void> {
  const salinan = await bacaSalinan(kind, resourceId);
  if (!salinan || unwrapSnapshot(salinan.data)?.idLaporan) return;
  const { data } = await apiClient.get(endpointForKind(kind, resourceId));
  const idLaporan = unwrapSnapshot(data)?.idLaporan;
  if (!idLaporan) return;
  await getDb().transaction(async (tx) => {
    const copies = await readCopies(tx, kind, resourceId);
    const bernomor = copies.map((copy) => ({ ...copy, data: JSON.stringify(changedCopy(copy, { idLaporan })) }));
    await restoreCopies(tx, bernomor);
  });
}
