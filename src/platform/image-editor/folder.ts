import { files } from '../files';

/** Where the photos of open forms lie. */
export const editedFolder = `${files.documents}edited-photos/`;

/**
 * Moves a library's file from the cache to `editedFolder`, and returns its new address. While a phone has little room left,
 * Android empties all caches each minute.
 */
export async function keepFromCache(uri: string): Promise<string> {
  const kept = editedFolder + uri.slice(uri.lastIndexOf('/') + 1);
  await files.move(uri, kept);
  return kept;
}
