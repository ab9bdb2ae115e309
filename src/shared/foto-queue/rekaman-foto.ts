import { apiClient, normalizeError } from '@/shared/api/client';
import { isServersVerdict, UNKNOWN_ANSWER } from '@/shared/api/http';
import { idOfAnswer } from '@/shared/offline/merge-pending';
import { photosOfRecord, type RecordPhoto } from '@/shared/offline/record-photos';
import { detailEndpoint } from '@/shared/offline/server-record';
import { daftarDari, objekAtauKosong } from '@/shared/util/nilai';

import type { FotoUploadQueueRow } from './queue/baris';

// What the server has where a photo of the queue belongs.

async function tanyaServer(alamat: string): Promise<unknown> {
  try {
    const { data } = await apiClient.get(alamat);
    if (!idOfAnswer(data)) throw new Error(UNKNOWN_ANSWER);
    return data;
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

/** Whether the server shows the photo's record. Also true for a patrol's result, which has no address of its own. */
export async function isRecordShown({ resource, resource_client_id }: FotoUploadQueueRow): Promise<boolean> {
  if (resource === 'inspeksi_rutin_hasil') return true;
  return (await bacaRekaman(detailEndpoint(resource, resource_client_id))) !== null;
}

/** The photo's list, as the server has it now. */
export async function daftarKini(row: FotoUploadQueueRow): Promise<RecordPhoto[]> {
  const isi = objekAtauKosong(await bacaRekaman(detailEndpoint(row.resource, row.resource_client_id)));
  // An outage lies in its answer, and a substation's own photos in its mandatory evidence row.
  const pemilik = row.parent_child_id ? isi : (isi.wajibEviden ?? isi.gangguan ?? isi);
  return photosOfRecord(pemilik).filter(
    ({ group, evidenId = null }) => group === row.foto_group && evidenId === row.parent_child_id,
  );
}

/** The photo that a meter's reading has now, in its report or in one of its directions. */
export async function fotoUkurKini(row: FotoUploadQueueRow): Promise<RecordPhoto[]> {
  const isi = objekAtauKosong(await bacaRekaman(detailEndpoint(row.resource, row.resource_client_id)));
  const grup = row.phasa ? [row.phasa, row.when_slot].filter(Boolean).join('_') : row.foto_group;
  return photosOfRecord(isi).filter(
    ({ group, jurusanId = null }) => group === grup && jurusanId === row.parent_child_id,
  );
}

/** Whether a photo's row of evidence is still in its report. */
export async function evidenAda({
  resource,
  resource_client_id,
  parent_child_id,
}: FotoUploadQueueRow): Promise<boolean> {
  if (parent_child_id === null) return false;
  const { eviden } = objekAtauKosong(await bacaRekaman(detailEndpoint(resource, resource_client_id)));
  return daftarDari(eviden, ({ id }) => id).includes(parent_child_id);
}
