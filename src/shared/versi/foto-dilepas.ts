import { photoIdentity } from '@/shared/offline/record-photos';
import { daftarTeks } from '@/shared/util/nilai';

/** What a change says of one list of photos. */
export interface PilihanFoto {
  /** The photos that its author saw. Unknown for a change from an earlier version of the app. */
  seen: unknown;
  /** Those of them that he kept. Without a list, all. */
  kept: unknown;
}

/** Of the photos that a record has now, all but those that the author has taken out. */
export function tanpaYangDilepas(kini: readonly string[], { seen, kept }: PilihanFoto): string[] {
  if (!Array.isArray(kept)) return [...kini];
  const dipakai = daftarTeks(kept).map(photoIdentity);
  const dilepas = daftarTeks(seen ?? kini)
    .map(photoIdentity)
    .filter((satu) => !dipakai.includes(satu));
  return kini.filter((url) => !dilepas.includes(photoIdentity(url)));
}
