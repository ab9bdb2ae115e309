import { useAuth } from '@/shared/auth/store';
import { isOnline } from '@/shared/network/net';
import { dalamBatas } from '@/shared/util/batas-waktu';

import type { FotoUploadQueueRow } from '../queue/baris';
import { setelahKiriman } from '../queue/eviden';
import { getFotoRows, markInProgress, scheduleSoftRetry } from '../queue/kirim';
import { attachRow } from '../unggah';
import { selamaMengirim } from './berjalan';
import { noteDelivered } from './hasil';
import { findBlocker } from './induk';

const BATAS_TANYA_MS = 5000;

async function tanyakan(row: FotoUploadQueueRow): Promise<void> {
  const bisaDitanya = row.foto_hash && (row.parent_child_id || !row.parent_child_temp_id);
  if (!bisaDitanya || (await findBlocker(row))) return;
  const kini = await markInProgress(row.id);
  if (!kini) return;
  const url = await attachRow(kini).catch(() => null);
  await (url ? noteDelivered(kini, url, 'tempel') : scheduleSoftRetry(row.id, 0));
}

/**
 * Finds out which of these photos the server has, although its answer was lost. They count as delivered afterwards, with
 * their addresses. Waits some seconds at most, and never fails.
 */
export async function tanyakanFoto(fotos: readonly { id: string }[]): Promise<void> {
  const ids = fotos.map(({ id }) => id);
  if (ids.length === 0 || !isOnline() || !useAuth.getState().sesiServer) return;
  async function tanyakanSemua(): Promise<void> {
    const rows = await getFotoRows(ids);
    await Promise.all(rows.map((row) => selamaMengirim(row.resource_client_id, () => tanyakan(row))));
    // A photo may be on its way a second time.
    await setelahKiriman(() => getFotoRows(ids));
  }
  await dalamBatas(tanyakanSemua(), BATAS_TANYA_MS).catch(() => {});
}
