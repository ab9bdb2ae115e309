import type { PendingFotoOverride } from '@/shared/foto-queue/hooks';
import { isLocalUri } from '@/shared/foto-queue/validasi';
import { PHOTO_WIDTH, versiFoto, type OpsiFoto } from '@/shared/foto/alamat';
import type { FotoMetaRef } from '@/shared/foto/foto-meta';

type Grup = keyof PendingFotoOverride;

interface SumberFoto<G extends Grup> {
  /** In the gallery's order: each group's title and its stored addresses, of which a report made on the phone may have none. */
  grup: Record<G, { judul: string; tersimpan: readonly (string | null | undefined)[] | undefined }>;
  alamatFoto: (grup: G, opsi: OpsiFoto) => string;
  antre?: PendingFotoOverride;
}

export interface FotoSlot<G extends Grup> {
  /** The address of a group's first photo at this width in pixels. Null when it has none. */
  alamat: (grup: G, width: number) => string | null;
  /** All photos, for the lightbox. */
  galeri: { url: string; label: string }[];
  /** Where each group begins in the gallery; -1 for one without photos. */
  awal: Record<G, number>;
  meta: FotoMetaRef[];
}

/** The photos of a report whose form has one slot for each group. The newest one in the upload queue stands in for the first stored one. */
export function fotoSlot<G extends Grup>({ grup: semua, alamatFoto, antre = {} }: SumberFoto<G>): FotoSlot<G> {
  function alamatKe(grup: G, index: number, width?: number): string | null {
    const url = semua[grup].tersimpan?.[index];
    if (!url) return null;
    return isLocalUri(url) ? url : alamatFoto(grup, { index, width, version: versiFoto(url) });
  }
  const alamat = (grup: G, width: number) => antre[grup] ?? alamatKe(grup, 0, width);

  const hasil: FotoSlot<G> = { alamat, galeri: [], awal: {} as Record<G, number>, meta: [] };
  for (const grup of Object.keys(semua) as G[]) {
    const { judul, tersimpan: [pertama, ...lainnya] = [] } = semua[grup];
    const urls = [
      alamat(grup, PHOTO_WIDTH.FULL),
      ...lainnya.map((_, nomor) => alamatKe(grup, nomor + 1, PHOTO_WIDTH.FULL)),
    ].filter((url) => url !== null);
    hasil.awal[grup] = urls.length > 0 ? hasil.galeri.length : -1;
    hasil.galeri.push(...urls.map((url, nomor) => ({ url, label: urls.length > 1 ? `${judul} ${nomor + 1}` : judul })));
    if (!pertama || isLocalUri(pertama)) continue;
    hasil.meta.push(
      ...[PHOTO_WIDTH.TILE, undefined].map((width) => ({ storageUrl: pertama, proxyUrl: alamatKe(grup, 0, width) })),
    );
  }
  return hasil;
}
