import { photosAt, type WithPhotos, isNewPhoto, type FormPhoto } from '@/shared/form/photos';

import { prepareLaporanFotoRefs, type FotoRef, type FotoKirim } from './foto-kirim';

/** The server numbers the photos of a group from 0 to 50. */
export const FOTO_PER_GRUP = 51;

type Tujuan = Omit<FotoKirim, 'uri' | 'index' | 'latitude' | 'longitude'>;

interface Penomoran {
  /** The index to begin with. Those before it come after the highest one. */
  mulai?: number;
  /** The indexes of waiting photos that the form doesn't have. They come last: a new photo there would replace the waiting one. */
  terisi?: readonly number[];
}

/** The indexes that are free in a group, in the order in which its new photos take them. */
export function indeksBebas(terpakai: readonly number[], { mulai = 0, terisi = [] }: Penomoran = {}): number[] {
  const urut = Array.from({ length: FOTO_PER_GRUP }, (_, ke) => (mulai + ke) % FOTO_PER_GRUP);
  const bebas = urut.filter((index) => !terpakai.includes(index));
  return [...bebas.filter((index) => !terisi.includes(index)), ...bebas.filter((index) => terisi.includes(index))];
}

export const indeksTersimpan = (daftar: readonly FormPhoto[]): number[] =>
  daftar.flatMap((foto) => (isNewPhoto(foto) ? [] : [foto.index]));

/**
 * The new photos of one place in a form, as the queue takes them. Stored and queued photos keep their index and are not sent
 * again; each new one takes the next free index, so that it replaces none of them.
 */
export function fotoUntukKirim(
  daftar: readonly FormPhoto[],
  tujuan: Tujuan,
  indeks: readonly number[] = indeksBebas(indeksTersimpan(daftar)),
): FotoKirim[] {
  return daftar.filter(isNewPhoto).map(({ uri, latitude, longitude }, urutan, baru) => {
    const label = baru.length > 1 ? `${tujuan.label} ${urutan + 1}` : tujuan.label;
    // The queue refuses a photo beyond the last index, and names it.
    return { ...tujuan, label, uri, index: indeks[urutan] ?? FOTO_PER_GRUP, latitude, longitude };
  });
}

/** Returns the collage as the queue takes it, or an empty list when there is none. */
const kolaseUntukKirim = (uri: string | null): FotoKirim[] =>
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
