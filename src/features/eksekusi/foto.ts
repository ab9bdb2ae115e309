import type { PendingFotoOverride } from '@/shared/foto-queue/hooks';
import { isLocalUri } from '@/shared/foto-queue/validasi';
import { PHOTO_WIDTH, versiFoto } from '@/shared/foto/alamat';
import type { FotoMetaRef } from '@/shared/foto/foto-meta';

import type { Eksekusi } from './data';
import type { VarianEksekusi } from './varian';

export const GRUP_FOTO = ['sebelum', 'sesudah', 'collage'] as const;
export type GrupFoto = (typeof GRUP_FOTO)[number];

const JUDUL = {
  sebelum: 'Foto Sebelum Eksekusi',
  sesudah: 'Foto Sesudah Eksekusi',
  collage: 'Collage Sebelum-Sesudah',
};

/** A report made on the phone has a field only for the groups in which it has photos. */
type BerFoto = Pick<Eksekusi, 'id'> & Partial<Pick<Eksekusi, 'fotoSebelumUrls' | 'fotoSesudahUrls' | 'collageUrl'>>;

export interface FotoEksekusi {
  /** The address of a group's first photo at this width in pixels. Null when it has none. */
  alamat: (grup: GrupFoto, width: number) => string | null;
  /** All photos, for the lightbox. */
  galeri: { url: string; label: string }[];
  /** Where each group begins in the gallery; -1 for one without photos. */
  awal: Record<GrupFoto, number>;
  meta: FotoMetaRef[];
}

/** The photos of a report. A group's newest photo in the upload queue stands in for its first stored one. */
export function fotoEksekusi(varian: VarianEksekusi, laporan: BerFoto, antre: PendingFotoOverride = {}): FotoEksekusi {
  const tersimpan = {
    sebelum: laporan.fotoSebelumUrls ?? [],
    sesudah: laporan.fotoSesudahUrls ?? [],
    collage: laporan.collageUrl ? [laporan.collageUrl] : [],
  };

  function alamatKe(grup: GrupFoto, index: number, width?: number): string | null {
    const url = tersimpan[grup][index];
    if (!url) return null;
    return isLocalUri(url) ? url : varian.alamatFoto(laporan.id, grup, { index, width, version: versiFoto(url) });
  }
  const alamat = (grup: GrupFoto, width: number) => antre[grup] ?? alamatKe(grup, 0, width);

  const galeri: FotoEksekusi['galeri'] = [];
  const awal = { sebelum: -1, sesudah: -1, collage: -1 };
  const meta: FotoMetaRef[] = [];
  for (const grup of GRUP_FOTO) {
    const [pertama, ...lainnya] = tersimpan[grup];
    const penuh = [
      alamat(grup, PHOTO_WIDTH.FULL),
      ...lainnya.map((_, nomor) => alamatKe(grup, nomor + 1, PHOTO_WIDTH.FULL)),
    ];
    const urls = penuh.filter((url) => url !== null);
    if (urls.length > 0) awal[grup] = galeri.length;
    galeri.push(
      ...urls.map((url, nomor) => ({ url, label: urls.length > 1 ? `${JUDUL[grup]} ${nomor + 1}` : JUDUL[grup] })),
    );
    if (pertama && !isLocalUri(pertama)) {
      meta.push(
        ...[PHOTO_WIDTH.TILE, undefined].map((width) => ({ storageUrl: pertama, proxyUrl: alamatKe(grup, 0, width) })),
      );
    }
  }
  return { alamat, galeri, awal, meta };
}
