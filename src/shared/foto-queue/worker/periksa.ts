import { useAuth } from '@/shared/auth/store';
import { getDb } from '@/shared/db/sqlite';
import { failureText, log } from '@/shared/monitoring/log';
import { MINUTE_MS } from '@/shared/util/durasi';
import { elapsed } from '@/shared/util/elapsed';

import { DELIVERED_AT, sentByUser, type FotoUploadQueueRow } from '../queue/baris';
import { getFotoRows, unseenInPlace } from '../queue/kirim';
import { FotoDigantiError, pastikanDiTempat } from '../tempat';
import { sudahDiganti } from './gagal';
import { sampaiPada } from './hasil';

/**
 * By then, what another phone has sent at the same moment has arrived too, unless its line is very thin. A later look would bring back
 * what somebody has replaced on purpose.
 */
const TUNGGU_MS = 2 * MINUTE_MS;

/** Of a photo that waits for its check only this is read each time: there may be thousands. */
type Ditunggu = Pick<FotoUploadQueueRow, 'id' | 'resource_client_id'> & { deliveredAt: number };

/** Reads the user's photos whose place nobody has looked at since their delivery, however long ago that was. */
function belumDiperiksa(): Promise<Ditunggu[]> {
  return getDb().all<Ditunggu>(
    `SELECT id, resource_client_id, ${DELIVERED_AT} AS deliveredAt FROM foto_upload_queue AS foto
     WHERE status = 'success' AND ${unseenInPlace('foto')} AND ${sentByUser('foto')}`,
    [useAuth.getState().user?.id ?? null],
  );
}

/**
 * How long ago a photo was delivered. Of one from an earlier run of the app only the clock tells that. In the background the phone
 * may end the app after each run, and no run would last until a photo is due.
 */
function umur({ id, deliveredAt }: Ditunggu): number {
  const now = elapsed();
  const sampai = sampaiPada.get(id) ?? now - Math.max(0, Date.now() - deliveredAt);
  sampaiPada.set(id, sampai);
  return now - sampai;
}

/** When each photo whose list couldn't be read had its last turn, by `elapsed`. */
const giliran = new Map<string, number>();

/** Returns whether the photo's list could be read. */
async function periksa(row: FotoUploadQueueRow, umurMs: number): Promise<boolean> {
  try {
    await pastikanDiTempat(row, umurMs);
    return true;
  } catch (failure) {
    if (failure instanceof FotoDigantiError) {
      await sudahDiganti(row);
      return true;
    }
    log.warn('tempat foto belum bisa diperiksa', { id: row.id, err: failureText(failure) });
    return false;
  }
}

/**
 * Looks whether the photos of one record that were delivered two minutes ago or earlier are still there. One record at a time, so
 * that new photos don't wait behind many questions. Returns whether there may be more to do at once.
 */
export async function periksaYangSampai(): Promise<boolean> {
  const now = elapsed();
  const menunggu = (await belumDiperiksa()).map((row) => ({ ...row, umurMs: umur(row) }));
  const jatuhTempo = menunggu.filter(
    ({ id, umurMs }) => Math.min(umurMs, now - (giliran.get(id) ?? -Infinity)) >= TUNGGU_MS,
  );
  const serekaman = jatuhTempo.filter((row) => row.resource_client_id === jatuhTempo[0]!.resource_client_id);
  // A photo whose list can't be read now has its next turn after the same time.
  for (const { id } of serekaman) giliran.set(id, now);
  const utuh = await getFotoRows(serekaman.map(({ id }) => id));
  const terbaca = await Promise.all(utuh.map((row) => periksa(row, serekaman.find(({ id }) => id === row.id)!.umurMs)));
  return serekaman.length > 0 && !terbaca.includes(false);
}
