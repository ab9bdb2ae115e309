import type { PendingFotoOverride, PetaFotoDiHp } from '@/shared/foto-queue/hooks';
import { fotoKey } from '@/shared/foto-queue/kunci-slot';
import { isLocalUri } from '@/shared/foto-queue/validasi';
import { PHOTO_WIDTH, versiFoto } from '@/shared/foto/alamat';
import type { FotoMetaRef } from '@/shared/foto/foto-meta';
import { daftarAlamat } from '@/shared/schemas/dasar';

import { fotoTampil, type AlamatFoto } from './foto-grup';

type Grup = keyof PendingFotoOverride;

interface SumberFoto<G extends Grup> {
  id: string;
  /** In the gallery's order: each group's title and its stored addresses, of which a report made on the phone may have none. */
  grup: Record<G, { judul: string; tersimpan: readonly (string | null | undefined)[] | undefined }>;
  alamatFoto: AlamatFoto;
  antre?: PendingFotoOverride;
}

interface GaleriSlot<G extends Grup> {
  /** All photos, for the lightbox. */
  galeri: { url: string; label: string }[];
  /** Each group's first photo, and where it stands in the gallery: null and -1 for a group without photos. */
  ubin: Record<G, { uri: string | null; ke: number }>;
}

export interface FotoSlot<G extends Grup> {
  /**
   * The photo in a group's slot of a form, at this width in pixels: the newest one in the upload queue, or else the first stored
   * one. Null when it has none.
   */
  alamat: (grup: G, width: number) => string | null;
  /** What a detail shows, with the photos that the phone has in their places among the others. */
  susunGaleri: (diHp: PetaFotoDiHp) => GaleriSlot<G>;
  meta: FotoMetaRef[];
}

/** The photos of a report whose form has one slot for each group. */
export function fotoSlot<G extends Grup>({ id, grup: semua, alamatFoto, antre = {} }: SumberFoto<G>): FotoSlot<G> {
  const grupBerfoto = Object.keys(semua) as G[];
  const urlsDari = (grup: G) => daftarAlamat(semua[grup].tersimpan);

  function alamatPertama(grup: G, width?: number): string | null {
    const [url] = urlsDari(grup);
    return url && !isLocalUri(url) ? alamatFoto(id, grup, { index: 0, width, version: versiFoto(url) }) : (url ?? null);
  }

  function susunGaleri(diHp: PetaFotoDiHp): GaleriSlot<G> {
    const hasil: GaleriSlot<G> = { galeri: [], ubin: {} as GaleriSlot<G>['ubin'] };
    for (const grup of grupBerfoto) {
      const { judul } = semua[grup];
      const sumber = { id, alamat: alamatFoto, antre: diHp, lebarKecil: PHOTO_WIDTH.TILE };
      // A report that hasn't left the phone names the files that it was made with, also one that was replaced since.
      const adaDiHp = diHp.has(fotoKey(grup, 0));
      const urls = urlsDari(grup).filter((url) => !adaDiHp || !isLocalUri(url));
      const tampil = fotoTampil({ key: grup, label: judul, urls }, sumber);
      // A waiting collage gives way to one that somebody has made since.
      const foto = grup === 'collage' ? tampil.slice(0, 1) : tampil;
      hasil.ubin[grup] = { uri: foto[0]?.kecil ?? null, ke: foto.length > 0 ? hasil.galeri.length : -1 };
      hasil.galeri.push(
        ...foto.map(({ penuh: url }, nomor) => ({ url, label: foto.length > 1 ? `${judul} ${nomor + 1}` : judul })),
      );
    }
    return hasil;
  }

  const meta = grupBerfoto.flatMap((grup) => {
    const [pertama] = urlsDari(grup);
    if (!pertama || isLocalUri(pertama)) return [];
    return [PHOTO_WIDTH.TILE, undefined].map((width) => ({
      storageUrl: pertama,
      proxyUrl: alamatPertama(grup, width),
    }));
  });
  return { alamat: (grup, width) => antre[grup] ?? alamatPertama(grup, width), susunGaleri, meta };
}
