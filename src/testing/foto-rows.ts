import { files } from '@/platform/files';
import type { SessionUser } from '@/shared/auth/schemas';
import { useAuth } from '@/shared/auth/store';
import { getDb, resetDbConnection } from '@/shared/db/sqlite';
import type { FotoUploadQueueRow } from '@/shared/foto-queue/queue/baris';
import { FOLDER } from '@/shared/foto-queue/queue/salinan';
import type { FotoEnqueueInput } from '@/shared/foto-queue/validasi';

export const masukSebagai = (id: string | null) =>
  useAuth.setState({ user: id ? ({ id } as SessionUser) : null, sesiServer: !!id });

/** For tests: a photo as a form hands it over, with its content for a hash. */
export async function fotoForm(isi: string, lain: Partial<FotoEnqueueInput> = {}): Promise<FotoEnqueueInput> {
  const sourceUri = `${files.cache}${isi}.jpg`;
  await files.writeText(sourceUri, isi);
  const tempat = { laporanType: 'temuan', laporanId: 't1', group: 'kondisi', index: 0 } as const;
  return { ...tempat, sourceUri, endpoint: 'v2', fotoHash: isi, ...lain };
}

/** In the order in which they were queued. */
export const semuaBaris = () => getDb().all<FotoUploadQueueRow>('SELECT * FROM foto_upload_queue ORDER BY rowid');

export const bacaBaris = async (id: string) => (await semuaBaris()).find((row) => row.id === id);

/** The contents of the private copies. */
export async function isiSalinan(): Promise<string[]> {
  const nama = await files.list(FOLDER);
  return (await Promise.all(nama.map((satu) => files.readText(FOLDER + satu)))).sort();
}

/** Starts with an empty queue. */
export async function kosongkanAntrean(): Promise<void> {
  await resetDbConnection();
  await files.remove(`${files.documents}SQLite/`);
  await files.remove(FOLDER);
}
