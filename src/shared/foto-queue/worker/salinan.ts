import { files } from '@/platform/files';
import { HttpError } from '@/shared/api/http';
import { log } from '@/shared/monitoring/log';

import { COPY_MISSING, type FotoUploadQueueRow } from '../queue/baris';
import { getFotoRows } from '../queue/kirim';
import { NotOwnerError, attachRow } from '../unggah';
import { laporanOf, giveUp, noteDelivered } from './hasil';

/** Whether a photo's copy is gone or empty. False when that can't be told, as on a locked phone whose files can't be read. */
export async function isCopyMissing({ id, local_path }: FotoUploadQueueRow): Promise<boolean> {
  try {
    return !(await files.info(local_path))?.size;
  } catch (err) {
    log.warn('foto upload: salinan tidak bisa diperiksa', { id, err });
    return false;
  }
}

/** Handles a photo whose copy is gone. Returns whether the server has it all the same. */
export async function handleMissingCopy({ id }: FotoUploadQueueRow, { saatUpload = false } = {}): Promise<boolean> {
  // An upload that got no answer may have moved the photo in its list, where it is looked for now.
  const [row] = await getFotoRows([id]);
  // Somebody may have taken the photo out of the queue, and its copy with it.
  if (!row) return false;
  const { local_path: localPath, foto_group: group } = row;
  const { laporanId } = laporanOf(row);

  const url = await cariLewatHash(row);
  if (url) {
    await noteDelivered(row, url, 'rescue');
    log.info('foto rescued via attach-by-hash', { id, laporanId, hash: row.foto_hash?.slice(0, 8) });
    return true;
  }
  const gejala = saatUpload ? `${COPY_MISSING} saat upload` : COPY_MISSING;
  await giveUp(row, {
    alasan: `${COPY_MISSING}: ${group}`,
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
    return await attachRow(row);
  } catch (err) {
    if (err instanceof NotOwnerError) throw err;
    const status = err instanceof HttpError ? err.status : undefined;
    if (status !== 404) log.warn('rescue attach-by-hash failed, retry later', { id: row.id, err, status });
    return null;
  }
}
