import { HttpError } from '@/shared/api/http';
import { renewIndexes } from '@/shared/db/sqlite';
import { log } from '@/shared/monitoring/log';

import { sha256File } from '../hash';
import type { FotoUploadQueueRow } from '../queue/baris';
import { removeQueueRow } from '../queue/buang';
import { markInProgress, markPermanentDrop, scheduleSoftRetry, updateFotoHash } from '../queue/kirim';
import { FotoDigantiError, FotoUsangError } from '../tempat';
import { adaPenandaTujuan, jenisTolakanTujuan } from '../tujuan-hilang';
import { BATAS_UNGGAH_MS, NotOwnerError, attachRow, uploadRow } from '../unggah';
import { selamaMengirim } from './berjalan';
import { handleFailure, handleMissingTarget, laporanBelumAda, masihTakDikenal, sudahDiganti } from './gagal';
import { noteDelivered } from './hasil';
import { findBlocker, jedaTungguInduk } from './induk';
import { isCopyMissing, handleMissingCopy } from './salinan';

/** Delivers one photo, or decides when it goes again. Returns whether it's on the server now. */
export function deliverRow(row: FotoUploadQueueRow, batasMs = BATAS_UNGGAH_MS): Promise<boolean> {
  return selamaMengirim(row.resource_client_id, () => kirimBaris(row, batasMs));
}

async function kirimBaris(row: FotoUploadQueueRow, batasMs: number): Promise<boolean> {
  try {
    if ((await tertahan(row)) || (await menungguIdAnak(row))) return false;
    if (await isCopyMissing(row)) return await handleMissingCopy(row);
    const kini = await markInProgress(row.id);
    if (!kini) await renewIndexes('foto_upload_queue');
    return kini !== null && ((await tempelUlang(kini)) ?? (await unggah(kini, batasMs)));
  } catch (failure) {
    if (!(failure instanceof NotOwnerError)) throw failure;
    await scheduleSoftRetry(row.id);
    return false;
  }
}

/** Lets a photo wait while a change of its report has to go first. Returns whether it waits. */
async function tertahan(row: FotoUploadQueueRow): Promise<boolean> {
  const penahan = await findBlocker(row);
  if (!penahan) return false;
  const { id, endpoint, resource_client_id: resourceId } = row;
  const jedaMs = jedaTungguInduk(penahan, Date.now());
  const rincian = { id, endpoint: endpoint ?? 'v1', resourceId, indukStatus: penahan.status, jedaMs };
  log.debug('foto delay — mutation belum drain untuk resource', rincian);
  await scheduleSoftRetry(id, jedaMs);
  return true;
}

/** Lets a photo wait for the server's id of its part. Without that id the server would file it under the report itself. */
async function menungguIdAnak(row: FotoUploadQueueRow): Promise<boolean> {
  const { id, endpoint, resource_client_id: resourceId, parent_child_temp_id: tempChildId, parent_child_id } = row;
  if (endpoint !== 'v2' || !tempChildId || parent_child_id) return false;
  log.debug('foto v2 delay — id child belum diresolusi', { id, resourceId, tempChildId });
  await scheduleSoftRetry(id);
  return true;
}

/**
 * Tries to attach a refused photo by its hash, because the server may have kept its bytes. Returns whether it has arrived,
 * or null when it has to be uploaded.
 */
async function tempelUlang(row: FotoUploadQueueRow): Promise<boolean | null> {
  const { id, endpoint, foto_hash, parent_child_id: parentChildId } = row;
  if (endpoint !== 'v2' || !foto_hash || !parentChildId || !adaPenandaTujuan(row.last_error)) return null;
  let url: string | null;
  try {
    url = await attachRow(row);
  } catch (failure) {
    if (failure instanceof NotOwnerError) throw failure;
    const status = failure instanceof HttpError ? failure.status : undefined;
    const { resource, foto_group: group } = row;
    const jenis = jenisTolakanTujuan({ status, resource, group, parentChildId, viaAttach: true });
    if (!jenis) return null;
    await handleMissingTarget(row, jenis);
    return false;
  }
  if (!url) return null;
  log.info('foto anak tertempel via attach-by-hash', { id });
  await noteDelivered(row, url, 'tempel');
  return true;
}

async function unggah(row: FotoUploadQueueRow, batasMs: number): Promise<boolean> {
  const siap = row.endpoint === 'v2' ? await denganHashAsli(row) : row;
  if (!siap) return false;
  let url: string;
  try {
    if (await masihTakDikenal(siap)) {
      await laporanBelumAda(siap);
      return false;
    }
    url = await uploadRow(siap, batasMs);
  } catch (failure) {
    if (failure instanceof NotOwnerError) throw failure;
    if (failure instanceof FotoUsangError) {
      await removeQueueRow(row.id);
      return false;
    }
    await (failure instanceof FotoDigantiError ? sudahDiganti(siap) : handleFailure(siap, failure));
    return false;
  }
  await noteDelivered(siap, url, 'unggah');
  return true;
}

/** The server refuses a photo whose hash isn't that of its bytes. Null for a photo without a hash, which can't go. */
async function denganHashAsli(row: FotoUploadQueueRow): Promise<FotoUploadQueueRow | null> {
  const { id, foto_hash: lama } = row;
  if (!lama) {
    log.warn('v2 upload without foto_hash — drop', { id });
    await markPermanentDrop(id, 'v2 upload row missing foto_hash');
    return null;
  }
  const baru = await sha256File(row.local_path).catch((err: unknown) => {
    log.warn('gagal hitung ulang foto_hash, pakai nilai tersimpan', { id, err });
    return lama;
  });
  if (baru === lama) return row;
  log.info('foto_hash dihitung ulang dari byte asli', { id, lama: lama.slice(0, 12), baru: baru.slice(0, 12) });
  await updateFotoHash(id, baru);
  return { ...row, foto_hash: baru };
}
