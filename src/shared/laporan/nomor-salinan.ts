import { apiClient } from '@/shared/api/client';
import { getDb } from '@/shared/db/sqlite';
import { changedCopy, readCopies, restoreCopies } from '@/shared/offline/copies';
import { unwrapSnapshot } from '@/shared/offline/merge-pending';
import { bacaSalinan } from '@/shared/offline/offline-cache';
import { endpointForKind } from '@/shared/offline/server-record';
import { parseJson } from '@/shared/util/json';

const nomorDari = (rekaman: unknown) => unwrapSnapshot(rekaman)?.idLaporan;

/**
 * Notes in the offline copies of a report which number the server has given it. They were written when it was recorded, and
 * a report without a number is shown as one that still waits.
 */
export async function salinNomor(kind: string, resourceId: string): Promise<void> {
  const salinan = await bacaSalinan(kind, resourceId);
  if (!salinan || nomorDari(salinan.data)) return;
  const { data } = await apiClient.get(endpointForKind(kind, resourceId));
  const idLaporan = nomorDari(data);
  if (!idLaporan) return;
  await getDb().transaction(async (tx) => {
    const copies = await readCopies(tx, kind, resourceId);
    // One that a screen has read meanwhile has the number, and the server's version with it.
    const tanpaNomor = copies.filter((copy) => !nomorDari(parseJson(copy.data)));
    const bernomor = tanpaNomor.map((copy) => ({ ...copy, data: JSON.stringify(changedCopy(copy, { idLaporan })) }));
    await restoreCopies(tx, bernomor);
  });
}
