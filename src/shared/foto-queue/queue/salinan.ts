import { files } from '@/platform/files';
import { DAY_MS } from '@/shared/util/durasi';

/** The queue's own copies of photos: what a form hands over may be gone before there is a signal. */
export const FOLDER = `${files.documents}foto-queue/`;

const alamatSalinan = (id: string) => `${FOLDER}${id}.jpg`;

/** Copies a photo under the id of its row. Leaves nothing behind when it fails, such as on a full phone. */
export async function salinFoto(sourceUri: string, id: string): Promise<string> {
  const salinan = alamatSalinan(id);
  await files.copy(sourceUri.startsWith('/') ? `file://${encodeURI(sourceUri)}` : sourceUri, salinan);
  return salinan;
}

/** Bytes. Null when there is no such file, or its address is none of ours. */
export async function ukuranSalinan(salinan: string): Promise<number | null> {
  const info = await files.info(salinan).catch(() => null);
  return info && info.size;
}

/** Never fails: what stays is cleared away later. */
export async function hapusSalinan(salinan: readonly string[]): Promise<void> {
  await Promise.all(salinan.map((uri) => files.remove(uri).catch(() => {})));
}

/** Copies that are older than any save that may still run. Their age stands in their name: a copied file may keep its own. */
export async function salinanLama(now: number): Promise<string[]> {
  const nama = await files.list(FOLDER);
  return nama.filter((satu) => parseInt(satu.split('-')[1] ?? '', 36) < now - DAY_MS).map((satu) => FOLDER + satu);
}
