import { HttpError } from '@/shared/api/http';
import { log } from '@/shared/monitoring/log';

import { sha256File } from '../hash';
import type { FotoUploadQueueRow } from '../queue/baris';
import { markInProgress, markPermanentDrop, scheduleSoftRetry, updateFotoHash } from '../queue/kirim';
import { adaPenandaTujuan, jenisTolakanTujuan } from '../tujuan-hilang';
import { BukanPemilikError, tempelAntrean, unggahAntrean } from '../unggah';
import { tanganiGagal, tujuanHilang } from './gagal';
import { tandaiSampai } from './hasil';
import { cariPenahan, jedaTungguInduk } from './induk';
import { salinanHilang, tanpaSalinan } from './salinan';

/** Delivers one photo, or decides when it goes again. Returns whether it's on the server now. */
export async function kirimBaris(row: FotoUploadQueueRow): Promise<boolean> {
  try {
    if ((await tertahan(row)) || (await menungguIdAnak(row))) return false;
    if (await salinanHilang(row)) return await tanpaSalinan(row);
    if (!(await markInProgress(row.id))) return false;
    return (await tempelUlang(row)) ?? (await unggah(row));
  } catch (failure) {
    if (!(failure instanceof BukanPemilikError)) throw failure;
    await scheduleSoftRetry(row.id);
    return false;
  }
}

/** The report first. */
async function tertahan(row: FotoUploadQueueRow): Promise<boolean> {
  const penahan = await cariPenahan(row);
  if (!penahan) return false;
  const { id, endpoint, resource_client_id: resourceId } = row;
  const jedaMs = jedaTungguInduk(penahan, Date.now());
  const rincian = { id, endpoint: endpoint ?? 'v1', resourceId, indukStatus: penahan.status, jedaMs };
  log.debug('foto delay — mutation belum drain untuk resource', rincian);
  await scheduleSoftRetry(id, jedaMs);
  return true;
}

/** Before anything goes to the server: without that id it would take the photo for one of the report itself. */
async function menungguIdAnak(row: FotoUploadQueueRow): Promise<boolean> {
  const { id, endpoint, resource_client_id: resourceId, parent_child_temp_id: tempChildId, parent_child_id } = row;
  if (endpoint !== 'v2' || !tempChildId || parent_child_id) return false;
  log.debug('foto v2 delay — id child belum diresolusi', { id, resourceId, tempChildId });
  await scheduleSoftRetry(id);
  return true;
}

/**
 * After a refusal the server may hold the photo without its place, and needs no second copy. Null when the photo has to
 * be sent.
 */
async function tempelUlang(row: FotoUploadQueueRow): Promise<boolean | null> {
  const { id, endpoint, foto_hash, parent_child_id: parentChildId } = row;
  if (endpoint !== 'v2' || !foto_hash || !parentChildId || !adaPenandaTujuan(row.last_error)) return null;
  let url: string | null;
  try {
    url = await tempelAntrean(row);
  } catch (failure) {
    if (failure instanceof BukanPemilikError) throw failure;
    const status = failure instanceof HttpError ? failure.status : undefined;
    const { resource, foto_group: group } = row;
    const jenis = jenisTolakanTujuan({ status, resource, group, parentChildId, viaAttach: true });
    if (!jenis) return null;
    await tujuanHilang(row, jenis);
    return false;
  }
  if (!url) return null;
  log.info('foto anak tertempel via attach-by-hash', { id });
  await tandaiSampai(row, url, 'tempel');
  return true;
}

async function unggah(row: FotoUploadQueueRow): Promise<boolean> {
  const siap = row.endpoint === 'v2' ? await denganHashAsli(row) : row;
  if (!siap) return false;
  let url: string;
  try {
    url = await unggahAntrean(siap);
  } catch (failure) {
    if (failure instanceof BukanPemilikError) throw failure;
    await tanganiGagal(siap, failure);
    return false;
  }
  await tandaiSampai(siap, url, 'unggah');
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
