import { photosAt, type WithPhotos, isNewPhoto, type FormPhoto } from '@/shared/form/photos';

import { prepareLaporanFotoRefs, type FotoRef, type FotoKirim } from './foto-kirim';

/** The server numbers the photos of a group from 0 to 50. */
export const FOTO_PER_GRUP = 51;

type Tujuan = Omit<FotoKirim, 'uri' | 'index' | 'latitude' | 'longitude'>;

/**
 * The new photos of one place in a form, as the queue takes them. Stored and queued photos keep their index and are not sent again;
 * each new one takes the lowest index that is free, so that it replaces none of them.
 */
export function fotoUntukKirim(daftar: readonly FormPhoto[], tujuan: Tujuan): FotoKirim[] {
  const terpakai = new Set(daftar.flatMap((foto) => (isNewPhoto(foto) ? [] : [foto.index])));
  let index = -1;
  return daftar.filter(isNewPhoto).map(({ uri, latitude, longitude }, urutan, baru) => {
    do index += 1;
    while (terpakai.has(index));
    const label = baru.length > 1 ? `${tujuan.label} ${urutan + 1}` : tujuan.label;
    return { ...tujuan, label, uri, index, latitude, longitude };
  });
}

/** Returns the collage as the queue takes it, or an empty list when there is none. */
export const kolaseUntukKirim = (uri: string | null): FotoKirim[] =>
  uri ? [{ uri, label: 'Collage', group: 'collage', index: 0 }] : [];

/** Hashes the new photos of these slots, whose places are named as their groups, and their collage. */
export function siapkanFotoSlot(
  isian: WithPhotos,
  tempat: readonly FotoKirim['group'][],
  kolase: string | null,
): Promise<FotoRef[]> {
  const foto = tempat.flatMap((group) => fotoUntukKirim(photosAt(isian, group), { group, label: `Foto ${group}` }));
  return prepareLaporanFotoRefs([...foto, ...kolaseUntukKirim(kolase)]);
}
