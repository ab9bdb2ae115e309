import { files } from '@/platform/files';
import { editedFolder } from '@/platform/image-editor/folder';

/** Where the upload queue keeps its own copies. A form's files may be gone before there is a signal. */
export const FOTO_ANTREAN = `${files.documents}foto-queue/`;

/** Where the drafts of all modules keep their photos. */
export const FOTO_DRAF = `${files.documents}draft-photos/`;

/** Where the photos of records lie that were saved for offline use. */
export const FOTO_OFFLINE = `${files.documents}offline-foto/`;

/**
 * Whether a local address lies where the app keeps photos. A record from the server may name any address as its photo, also
 * that of the app's database.
 */
export const diFolderFoto = (alamat: string): boolean =>
  [FOTO_ANTREAN, FOTO_DRAF, FOTO_OFFLINE, editedFolder, files.cache].some((folder) => alamat.startsWith(folder));

/** Whether a photo's file belongs to an open form, and goes with it. Drafts and the upload queue have copies of their own. */
export const milikForm = (alamat: string): boolean => alamat.startsWith(editedFolder) || alamat.startsWith(files.cache);
