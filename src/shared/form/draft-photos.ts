import { files } from '@/platform/files';
import { FOTO_DRAF } from '@/shared/media/folder-foto';
import { log } from '@/shared/monitoring/log';

import { uniqueName } from './draft-id';

/** A draft id may come from a link, and must not lead out of its folder. */
const safeName = (name: string) => name.replace(/[^A-Za-z0-9_-]/g, '_') || '_';

function folderOf(module: string, userId: string, draftId: string): string {
  return `${FOTO_DRAF}${[module, userId, draftId].map(safeName).join('/')}/`;
}

const extensionOf = (uri: string) => /\.[A-Za-z0-9]+$/.exec(uri)?.[0] ?? '.jpg';

/**
 * A draft's own copies of its photos. The camera's files lie in the cache, which the system may empty. `module` names their
 * folder. It is one of `DRAFT_MODULES`, or the name of something else that is kept until it's sent.
 */
export const draftPhotos = {
  /** Returns the address to keep in the draft. Rejects when the photo can't be copied. */
  async persist(module: string, userId: string, draftId: string, uri: string): Promise<string> {
    const folder = folderOf(module, userId, draftId);
    if (uri === '' || uri.startsWith(folder)) return uri;
    const copy = `${folder}${uniqueName()}${extensionOf(uri)}`;
    await files.copy(uri, copy);
    return copy;
  },

  /** Deletes the draft's photos, except those in `keep`. Never fails. */
  async deleteDraftPhotos(
    module: string,
    userId: string,
    draftId: string,
    keep: readonly string[] = [],
  ): Promise<void> {
    const folder = folderOf(module, userId, draftId);
    try {
      if (keep.length === 0) return await files.remove(folder);
      const unused = (await files.list(folder)).map((name) => folder + name).filter((uri) => !keep.includes(uri));
      await Promise.all(unused.map((uri) => files.remove(uri)));
    } catch (error) {
      log.warn('[draft] foto draft gagal dihapus', { module, draftId, error });
    }
  },

  /** An empty file counts as missing. */
  async exists(uri: string): Promise<boolean> {
    const info = uri === '' ? null : await files.info(uri).catch(() => null);
    return info !== null && info.size > 0;
  },
};
