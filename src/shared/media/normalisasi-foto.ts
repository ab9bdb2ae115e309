import { files } from '@/platform/files';
import { editedFolder, editImage } from '@/platform/image-editor';
import type { EditedImage, ImageSize } from '@/platform/image-editor/types';
import { DAY_MS } from '@/shared/util/durasi';

import { batasUkuran, langkahMengecil, rencanaNormalisasi, type CaraPegang } from './rencana-foto';

/** A new JPEG in the standard shape, upright as the phone was held. */
export function normalisasiFoto(uri: string, pegang?: CaraPegang): Promise<EditedImage> {
  const rencana = ({ width, height }: ImageSize) => {
    const { potong, ubahUkuran, putar } = rencanaNormalisasi({ lebar: width, tinggi: height, ...pegang });
    return { crop: potong, resize: ubahUkuran, rotate: putar };
  };
  return editImage(uri, rencana, 0.95);
}

/** How the names of copies for the upload begin. The queue has its own of them as soon as a report is saved. */
const UNTUK_UNGGAH = 'unggah-';

/** A new JPEG that fits the standard size, whole. Quality is from 0 to 1. */
export async function kecilkanUntukUnggah(uri: string, quality: number): Promise<string> {
  const rencana = (size: ImageSize) => {
    const batas = batasUkuran(size.width, size.height);
    return { resize: batas ? langkahMengecil(size, batas) : [] };
  };
  const hasil = await editImage(uri, rencana, quality);
  const kecil = editedFolder + UNTUK_UNGGAH + hasil.uri.slice(editedFolder.length);
  await files.move(hasil.uri, kecil);
  return kecil;
}

/** The same picture as a new JPEG. */
export async function jadikanJpeg(uri: string): Promise<string> {
  return (await editImage(uri, () => ({}), 0.92)).uri;
}

/** Edited copies are kept this long. The draft of a form that was ended unsaved still needs them. */
const UMUR_HASIL_MS = 30 * DAY_MS;

/** The edited photos that earlier runs of the app have left. */
let dariDulu: Promise<string[]> | undefined;

/**
 * Notes which edited photos earlier runs have left. It belongs to the start of the app, before this run makes any: those may
 * stand in a form that is still open, and only look old when the phone's clock has been put right since.
 */
export function catatHasilLama(): Promise<string[]> {
  dariDulu ??= files.list(editedFolder).catch(() => []);
  return dariDulu;
}

/**
 * Deletes old edited photos of earlier runs of the app, and all of their copies for the upload: each photo leaves one, and
 * Android never empties this folder. Saved drafts and the upload queue keep their own copies. `waktu` is the present time as far
 * as it can be trusted.
 */
export async function buangHasilLama(waktu: number): Promise<void> {
  for (const nama of await catatHasilLama()) {
    const info = await files.info(editedFolder + nama);
    const usang = nama.startsWith(UNTUK_UNGGAH) || (info && info.modifiedAt < waktu - UMUR_HASIL_MS);
    if (info && usang) await files.remove(editedFolder + nama);
  }
}
