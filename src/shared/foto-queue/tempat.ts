import { apiClient, normalizeError } from '@/shared/api/client';
import { isServersVerdict } from '@/shared/api/http';
import { getDb } from '@/shared/db/sqlite';
import { log } from '@/shared/monitoring/log';
import { photoHash, photosOfRecord, type RecordPhoto } from '@/shared/offline/record-photos';
import { detailEndpoint } from '@/shared/offline/server-record';
import { objekAtauKosong } from '@/shared/util/nilai';

import { START_AFRESH, type FotoUploadQueueRow } from './queue/baris';

async function tanyaServer(alamat: string): Promise<unknown> {
  try {
    return (await apiClient.get(alamat)).data;
  } catch (failure) {
    // A server that doesn't show the record may still take its photos.
    if (isServersVerdict(failure, 403, 404)) return null;
    // After any other failure the next upload may get through, and would replace somebody's photo. So this one waits. It
    // must not be given up by a status that isn't the answer to it.
    throw new Error(normalizeError(failure).message);
  }
}

/** The questions that are on their way: photos of one record go side by side, and share the answer. */
const berjalan = new Map<string, Promise<unknown>>();

function bacaRekaman(alamat: string): Promise<unknown> {
  const jawaban = berjalan.get(alamat) ?? tanyaServer(alamat).finally(() => berjalan.delete(alamat));
  berjalan.set(alamat, jawaban);
  return jawaban;
}

/** The photo's list, as the server has it now. */
async function daftarKini(row: FotoUploadQueueRow): Promise<RecordPhoto[]> {
  const isi = objekAtauKosong(await bacaRekaman(detailEndpoint(row.resource, row.resource_client_id)));
  // An outage lies in its answer, and a substation's own photos in its mandatory evidence row.
  const pemilik = row.parent_child_id ? isi : (isi.wajibEviden ?? isi.gangguan ?? isi);
  return photosOfRecord(pemilik).filter(
    ({ group, evidenId = null }) => group === row.foto_group && evidenId === row.parent_child_id,
  );
}

const memuat = (daftar: readonly RecordPhoto[], hash: string) => daftar.some(({ url }) => url.includes(hash));

/** Whether a photo's list has one that its user hadn't seen, and that this phone hasn't sent. */
async function adaDariOrangLain(row: FotoUploadQueueRow, daftar: readonly RecordPhoto[]): Promise<boolean> {
  const milik = await getDb().all<{ foto_hash: string | null }>(
    'SELECT foto_hash FROM foto_upload_queue WHERE resource_client_id = ?',
    [row.resource_client_id],
  );
  return daftar.some(({ url }) => {
    const hash = photoHash(url);
    return hash && !row.known_urls?.includes(hash) && !milik.some((foto) => foto.foto_hash === hash);
  });
}

/** Moves a photo behind all that its list has, here and at the server. Others may still come before it has arrived. */
async function pindahkan(
  row: FotoUploadQueueRow,
  daftar: readonly RecordPhoto[],
  lain = '',
): Promise<FotoUploadQueueRow> {
  const { id, resource_client_id: laporanId, photo_index: dari } = row;
  const tempat = await getDb().first<Pick<FotoUploadQueueRow, 'photo_index' | 'known_urls'>>(
    `UPDATE foto_upload_queue AS foto SET known_urls = ?, photo_index = MAX(?, (
       SELECT MAX(photo_index) + 1 FROM foto_upload_queue AS lain
       WHERE lain.resource_client_id = foto.resource_client_id AND lain.foto_group IS foto.foto_group
         AND lain.parent_child_id IS foto.parent_child_id)) ${lain}
     WHERE id = ? RETURNING photo_index, known_urls`,
    [JSON.stringify(daftar.map(({ url }) => url)), Math.max(...daftar.map(({ index }) => index)) + 1, id],
  );
  log.info('foto dipindah ke belakang foto orang lain', { id, laporanId, dari, ke: tempat?.photo_index });
  return { ...row, ...tempat };
}

/** A report has one collage, which shows its photos as they were when somebody made it. */
const isCollage = ({ foto_group }: FotoUploadQueueRow) => foto_group === 'collage';

/** While a new report's collage waited, somebody has made a newer one. */
export class CollageDigantiError extends Error {
  override readonly name = 'CollageDigantiError';
}

/**
 * Several people may add photos to one list, and each phone numbers its own behind those that it knows. A photo whose list
 * has got others since therefore goes behind them all: at its own index it would replace one.
 */
export async function tanpaMenimpa(row: FotoUploadQueueRow): Promise<FotoUploadQueueRow> {
  const { known_urls, foto_hash } = row;
  if (known_urls === null || foto_hash === null) return row;
  const dikenal = JSON.parse(known_urls) as string[];
  const alamat = dikenal.filter((satu) => satu.includes('/'));
  // It takes the place of a photo that its user has taken out.
  if ((row.photo_index ?? 0) < alamat.length) return row;

  const daftar = await daftarKini(row);
  const diganti = dikenal.filter((satu) => !alamat.includes(satu));
  // It may have arrived already, and only the answer was lost. So may the one that it replaces, in the same place.
  if ([foto_hash, ...diganti].some((hash) => memuat(daftar, hash))) return row;
  if (!(await adaDariOrangLain(row, daftar))) return row;
  if (isCollage(row)) throw new CollageDigantiError();
  return pindahkan(row, daftar);
}

/**
 * Reads the list of a delivered photo once more. Another phone may have asked at the same moment and sent its photo to the
 * same place. This one then goes again, behind that photo, and only once.
 */
export async function pastikanDiTempat(row: FotoUploadQueueRow): Promise<void> {
  const daftar = await daftarKini(row);
  const tertimpa = !isCollage(row) && !memuat(daftar, row.foto_hash!) && (await adaDariOrangLain(row, daftar));
  if (tertimpa)
    await pindahkan(row, daftar, `, seen_in_place = 1, server_url = NULL, retain_until = NULL, ${START_AFRESH}`);
  else await getDb().run('UPDATE foto_upload_queue SET seen_in_place = 1 WHERE id = ?', [row.id]);
}
