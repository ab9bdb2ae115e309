import { files } from '@/platform/files';
import { FOTO_ANTREAN } from '@/shared/media/folder-foto';
import { DAY_MS } from '@/shared/util/durasi';

export const FOLDER = FOTO_ANTREAN;

const alamatSalinan = (id: string) => `${FOLDER}${id}.jpg`;

/** Copies a photo under the id of its row. Leaves nothing behind when it fails, such as on a full phone. */
export async function copyFoto(sourceUri: string, id: string): Promise<string> {
  const salinan = alamatSalinan(id);
  await files.copy(sourceUri.startsWith('/') ? `file://${encodeURI(sourceUri)}` : sourceUri, salinan);
  return salinan;
}

/** The size of a copy in bytes. Null when there is no such file, or it can't be read. */
export async function copySize(salinan: string): Promise<number | null> {
  const info = await files.info(salinan).catch(() => null);
  return info && info.size;
}

/** Deletes copies and never fails. The housekeeping removes any that are left. */
export async function removeCopies(salinan: readonly string[]): Promise<void> {
  await Promise.all(salinan.map((uri) => files.remove(uri).catch(() => {})));
}

/**
 * Lists the copies that are too old to belong to a running save. The age is read from the name, because a copy may keep
 * the date of its source.
 */
export async function oldCopies(now: number): Promise<string[]> {
  const nama = await files.list(FOLDER);
  return nama.filter((satu) => parseInt(satu.split('-')[1] ?? '', 36) < now - DAY_MS).map((satu) => FOLDER + satu);
}
