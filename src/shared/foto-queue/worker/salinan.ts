import { files } from '@/platform/files';
import { HttpError } from '@/shared/api/http';
import { log } from '@/shared/monitoring/log';

import { BERKAS_HILANG, type FotoUploadQueueRow } from '../queue/baris';
import { idAntreanFotoLaporan } from '../queue/hitung';
import { BukanPemilikError, tempelAntrean } from '../unggah';
import { laporanDari, tandaiGagal, tandaiSampai } from './hasil';

/** False when it can't be told: on a locked phone a file may be there without being readable. */
export async function salinanHilang({ id, local_path }: FotoUploadQueueRow): Promise<boolean> {
  try {
    return (await files.info(local_path)) === null;
  } catch (err) {
    log.warn('foto upload: salinan tidak bisa diperiksa', { id, err });
    return false;
  }
}

/** For a photo whose private copy is gone. Returns whether it's on the server all the same. */
export async function tanpaSalinan(row: FotoUploadQueueRow, { saatUpload = false } = {}): Promise<boolean> {
  const { id, local_path: localPath, foto_group: group } = row;
  const { laporanType, laporanId } = laporanDari(row);
  // Somebody may have taken the photo out of the queue, and its copy with it.
  if (!(await idAntreanFotoLaporan(laporanType, laporanId)).includes(id)) return false;

  const url = await cariLewatHash(row);
  if (url) {
    await tandaiSampai(row, url, 'rescue');
    log.info('foto rescued via attach-by-hash', { id, laporanId, hash: row.foto_hash?.slice(0, 8) });
    return true;
  }
  const gejala = saatUpload ? `${BERKAS_HILANG} saat upload` : BERKAS_HILANG;
  await tandaiGagal(row, {
    alasan: `${BERKAS_HILANG}: ${group}`,
    aktivitas: `${gejala} (${group})`,
    jejak: `${gejala}: ${group}`,
  });
  log.warn('foto upload skipped — local file missing, dropping', { id, laporanId, localPath });
  return false;
}

/** The server may hold the photo already. Returns its address there. */
async function cariLewatHash(row: FotoUploadQueueRow): Promise<string | null> {
  if (row.endpoint !== 'v2' || !row.foto_hash) return null;
  try {
    return await tempelAntrean(row);
  } catch (err) {
    if (err instanceof BukanPemilikError) throw err;
    const status = err instanceof HttpError ? err.status : undefined;
    if (status !== 404) log.warn('rescue attach-by-hash failed, retry later', { id: row.id, err, status });
    return null;
  }
}
