import { fotoUntukUnggah } from './hash';
import type { FotoGroup, LaporanType } from './jenis';
import { enqueueFoto } from './queue/sisip';
import type { FotoEnqueueInput } from './validasi';
import { kickWorker } from './worker/worker';

type FotoDenganHash = Omit<FotoEnqueueInput, 'sourceUri' | 'endpoint' | 'fotoHash' | 'fileSize' | 'subPath'> & {
  /** The file that `computeFotoHash` returned with the hash. */
  uri: string;
  fotoHash: string;
};

/** Queues a photo that goes to the server with its hash. Queued again for the same place, it keeps its row. */
export async function enqueueFotoUploadV2({ uri, ...foto }: FotoDenganHash): Promise<{ queueId: string }> {
  const queueId = await enqueueFoto({ ...foto, sourceUri: uri, endpoint: 'v2' });
  kickWorker();
  return { queueId };
}

/** Queues a photo that couldn't be hashed. It is sent to its report's own address. */
export async function enqueueFotoUpload(
  laporanId: string,
  laporanType: LaporanType,
  group: FotoGroup,
  { uri, ...posisi }: { uri: string; latitude?: number | null; longitude?: number | null },
  index = 0,
  subPath?: string | null,
  parentChildId?: string | null,
): Promise<{ queueId: string }> {
  const sourceUri = await fotoUntukUnggah(uri);
  const queueId = await enqueueFoto({
    laporanId,
    laporanType,
    group,
    index,
    sourceUri,
    subPath,
    parentChildId,
    latitude: posisi.latitude,
    longitude: posisi.longitude,
  });
  kickWorker();
  return { queueId };
}
