import { useAuth } from '@/shared/auth/store';
import { getDb } from '@/shared/db/sqlite';
import { failureText, log } from '@/shared/monitoring/log';
import { OFFLINE_RETENTION_MS } from '@/shared/offline/write-cache';
import { HOUR_MS, MINUTE_MS } from '@/shared/util/durasi';

import { freeOfEdits, sentByUser, slot, type FotoUploadQueueRow } from '../queue/baris';
import { pastikanDiTempat } from '../tempat';

/** By then, what another phone has sent at the same moment has arrived too. */
const TUNGGU_MS = 2 * MINUTE_MS;
/** After an hour, somebody may have replaced the photo on purpose. */
const TERLAMA_MS = HOUR_MS;

/** Reads the photos whose place nobody has looked at since their delivery, without those that this phone has replaced or taken out. */
function belumDiperiksa(): Promise<FotoUploadQueueRow[]> {
  return getDb().all<FotoUploadQueueRow>(
    `SELECT * FROM foto_upload_queue AS foto
     WHERE status = 'success' AND seen_in_place IS NULL AND known_urls IS NOT NULL AND foto_hash IS NOT NULL
       AND retain_until > ? AND ${sentByUser('foto')} AND ${freeOfEdits('foto')}
       AND NOT EXISTS (
         SELECT 1 FROM foto_upload_queue AS baru
         WHERE baru.resource_client_id = foto.resource_client_id AND baru.rowid > foto.rowid
           AND ${slot('baru')} IS ${slot('foto')}
       )`,
    [Date.now() + OFFLINE_RETENTION_MS - TERLAMA_MS, useAuth.getState().user?.id ?? null],
  );
}

/** From when on each of them waits, by `performance.now`: the clock is often corrected just when the network returns. */
let sejak: ReadonlyMap<string, number> = new Map();

async function periksa(row: FotoUploadQueueRow): Promise<boolean> {
  try {
    return await pastikanDiTempat(row);
  } catch (failure) {
    log.warn('tempat foto belum bisa diperiksa', { id: row.id, err: failureText(failure) });
    return false;
  }
}

/** Looks whether the photos that were delivered two minutes ago are still there. Returns whether one has to go again. */
export async function periksaYangSampai(): Promise<boolean> {
  const now = performance.now();
  const rows = await belumDiperiksa();
  const jatuhTempo = rows.filter(({ id }) => now - (sejak.get(id) ?? now) >= TUNGGU_MS);
  // One that can't be looked at now has its next turn after the same time.
  sejak = new Map(rows.map((row) => [row.id, jatuhTempo.includes(row) ? now : (sejak.get(row.id) ?? now)]));
  return (await Promise.all(jatuhTempo.map(periksa))).includes(true);
}
