import { useAuth } from '@/shared/auth/store';
import { IN_JSON_LIST, sqlList } from '@/shared/db/sql';
import { getDb } from '@/shared/db/sqlite';
import { failureText, log } from '@/shared/monitoring/log';
import { HOUR_MS, MINUTE_MS } from '@/shared/util/durasi';
import { elapsed } from '@/shared/util/elapsed';

import { DELIVERED_AT, freeOfEdits, sentByUser, slot, type FotoUploadQueueRow } from '../queue/baris';
import { getFotoRows, GRUP_BERMEDAN_HAPUS } from '../queue/kirim';
import { pastikanDiTempat } from '../tempat';

/** By then, what another phone has sent at the same moment has arrived too. */
const TUNGGU_MS = 2 * MINUTE_MS;
/** After an hour, somebody may have replaced the photo on purpose. */
const TERLAMA_MS = HOUR_MS;

/** Of a photo that waits for its check only this is read each time: there may be thousands. */
type Ditunggu = Pick<FotoUploadQueueRow, 'id' | 'resource_client_id'> & { sampaiPada: number };

/**
 * Reads the photos whose place nobody has looked at since their delivery, without those that this phone has replaced or taken out.
 * The clock may say that the `diamati` were delivered long ago.
 */
function belumDiperiksa(diamati: readonly string[]): Promise<Ditunggu[]> {
  return getDb().all<Ditunggu>(
    `SELECT id, resource_client_id, ${DELIVERED_AT} AS sampaiPada FROM foto_upload_queue AS foto
     WHERE status = 'success' AND seen_in_place IS NULL AND known_urls IS NOT NULL AND foto_hash IS NOT NULL
       AND foto_group NOT IN ${sqlList(GRUP_BERMEDAN_HAPUS)}
       AND (${DELIVERED_AT} > ? OR id ${IN_JSON_LIST}) AND ${sentByUser('foto')} AND ${freeOfEdits('foto')}
       AND NOT EXISTS (
         SELECT 1 FROM foto_upload_queue AS baru
         WHERE baru.resource_client_id = foto.resource_client_id AND baru.rowid > foto.rowid
           AND ${slot('baru')} IS ${slot('foto')}
       )`,
    [Date.now() - TERLAMA_MS, JSON.stringify(diamati), useAuth.getState().user?.id ?? null],
  );
}

interface Pengamatan {
  sampai: number;
  /** When its last turn was. */
  giliran: number;
}

/** When each of them was delivered, by `elapsed`: the clock is often corrected just when the network returns. */
let pengamatan = new Map<string, Pengamatan>();
const APP_DIMULAI = Date.now();

/**
 * How long a photo had waited before this run of the app. Only the clock tells that. In the background the phone may end the app
 * after each run, and no run would last until a photo is due.
 */
const sudahMenunggu = ({ sampaiPada }: Ditunggu) =>
  sampaiPada < APP_DIMULAI ? Math.max(0, Date.now() - sampaiPada) : 0;

/** Returns whether the photo's list could be read. */
async function periksa(row: FotoUploadQueueRow, umurMs: number): Promise<boolean> {
  try {
    await pastikanDiTempat(row, umurMs);
    return true;
  } catch (failure) {
    log.warn('tempat foto belum bisa diperiksa', { id: row.id, err: failureText(failure) });
    return false;
  }
}

/**
 * Looks whether the photos of one record that were delivered two minutes ago are still there. One record at a time, so that new
 * photos don't wait behind many questions. Returns whether there may be more to do at once.
 */
export async function periksaYangSampai(): Promise<boolean> {
  const now = elapsed();
  const baru = [...pengamatan].flatMap(([id, { sampai }]) => (now - sampai < TERLAMA_MS ? id : []));
  const rows = await belumDiperiksa(baru);
  const mulai = (sampai: number): Pengamatan => ({ sampai, giliran: sampai });
  pengamatan = new Map(rows.map((row) => [row.id, pengamatan.get(row.id) ?? mulai(now - sudahMenunggu(row))]));
  const jatuhTempo = rows.filter(({ id }) => now - pengamatan.get(id)!.giliran >= TUNGGU_MS);
  const serekaman = jatuhTempo.filter((row) => row.resource_client_id === jatuhTempo[0]!.resource_client_id);
  // A photo whose list can't be read now has its next turn after the same time.
  for (const { id } of serekaman) pengamatan.get(id)!.giliran = now;
  const utuh = await getFotoRows(serekaman.map(({ id }) => id));
  const terbaca = await Promise.all(utuh.map((row) => periksa(row, now - pengamatan.get(row.id)!.sampai)));
  return serekaman.length > 0 && !terbaca.includes(false);
}
