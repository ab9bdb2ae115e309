import { files } from '@/platform/files';
import { getDb } from '@/shared/db/sqlite';
import { enqueueFoto } from '@/shared/foto-queue/enqueue';
import type { FotoUploadQueueRow } from '@/shared/foto-queue/queue/baris';
import { markSuccess } from '@/shared/foto-queue/queue/kirim';
import { FOLDER } from '@/shared/foto-queue/queue/salinan';
import type { FotoEnqueueInput } from '@/shared/foto-queue/validasi';

/** A photo as a form hands it over, with its content for a hash. */
export async function fotoForm(isi: string, lain: Partial<FotoEnqueueInput> = {}): Promise<FotoEnqueueInput> {
  const sourceUri = `${files.cache}${isi}.jpg`;
  await files.writeText(sourceUri, isi);
  const tempat = { laporanType: 'temuan', laporanId: 't1', group: 'kondisi', index: 0 } as const;
  return { ...tempat, sourceUri, endpoint: 'v2', fotoHash: isi, ...lain };
}

export const antreFoto = async (isi: string, lain: object = {}) => enqueueFoto(await fotoForm(isi, lain));

/** Queues a photo that arrives at once. */
export async function antreTerkirim(isi: string, lain: object = {}): Promise<void> {
  await markSuccess(await antreFoto(isi, lain), `/foto/${isi}/a.jpg`);
}

/** In the order in which they were queued. */
export const semuaBaris = () => getDb().all<FotoUploadQueueRow>('SELECT * FROM foto_upload_queue ORDER BY rowid');

export const bacaBaris = async (id: string) => (await semuaBaris()).find((row) => row.id === id);

/** The contents of the private copies. */
export async function isiSalinan(): Promise<string[]> {
  const nama = await files.list(FOLDER);
  return (await Promise.all(nama.map((satu) => files.readText(FOLDER + satu)))).sort();
}
