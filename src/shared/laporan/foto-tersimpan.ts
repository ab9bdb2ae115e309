import {
  isNewPhoto,
  photosAt,
  storedPhoto,
  type FormPhoto,
  type StoredPhoto,
  type WithPhotos,
} from '@/shared/form/photos';
import type { FotoAntrean } from '@/shared/foto-queue/queue/hitung';
import { isLocalUri } from '@/shared/foto-queue/validasi';
import { versiFoto } from '@/shared/foto/alamat';
import { photoHash } from '@/shared/offline/record-photos';

import { fotoUntukKirim, indeksBebas, indeksTersimpan } from './foto-form';
import type { AlamatFoto, GrupFoto } from './foto-grup';
import type { FotoKirim, FotoRef } from './foto-kirim';
import { fotoSnapshotField } from './snapshot';

// The photo lists of a report that is edited. Some of its photos are on the server, others still in the upload queue, and
// the record may know of neither: the edit must keep both kinds, and put no new photo in their places.

export const belumSampai = ({ status }: FotoAntrean): boolean => status !== 'success';

/** Whether an address of a record is known to be that of a queued photo. */
export const samaFoto = ({ localPath, serverUrl }: FotoAntrean, url: string): boolean =>
  url === localPath || url === serverUrl;

/**
 * The waiting photos of one list that may be in the record already: it has an address that no photo of the queue explains.
 * `tanyakanFoto` finds out.
 */
export function mungkinSampai(urls: readonly string[], antrean: readonly FotoAntrean[]): FotoAntrean[] {
  const adaYangAsing = urls.some((url) => url && !antrean.some((foto) => samaFoto(foto, url)));
  return adaYangAsing ? antrean.filter(belumSampai) : [];
}

/** A photo of the queue in a form. Its key is its row's id, by which the save finds it again. */
export function fotoDariAntrean({ id, index, localPath }: FotoAntrean): StoredPhoto {
  return { key: id, stage: 'stored', uri: localPath, index };
}

/** A photo that the record names. One that isn't stored as a whole address is shown from its place as it was loaded. */
export function fotoDariRekaman(
  url: string,
  index: number,
  tempat: { id: string; group: string; alamat: AlamatFoto },
): StoredPhoto {
  const uri = /^https?:\/\//.test(url)
    ? url
    : tempat.alamat(tempat.id, tempat.group, { index, version: versiFoto(url) });
  return { ...storedPhoto(uri, index), url };
}

const milikInduk = (antrean: readonly FotoAntrean[], group: string) =>
  antrean.filter((foto) => foto.group === group && !foto.parentChildTempId && !foto.parentChildId);

interface SumberGrup {
  id: string;
  group: string;
  urls: readonly string[];
  alamat: AlamatFoto;
  antrean: readonly FotoAntrean[];
}

/** Whether the record's photo is in the queue too, or will be replaced by this one. A photo that was only added replaces none. */
function tertutup(url: string, index: number, foto: FotoAntrean): boolean {
  const hash = photoHash(url);
  const menggantikan = !foto.menambah || !belumSampai(foto) || hash === undefined;
  return samaFoto(foto, url) || hash === foto.hash || (menggantikan && index === foto.index);
}

/** One of the report's own lists, for its form. The queue knows a photo's index better than a list with gaps does. */
export function fotoTersimpan({ urls, antrean, ...tempat }: SumberGrup): StoredPhoto[] {
  const diAntrean = milikInduk(antrean, tempat.group);
  const dariRekaman = urls.flatMap((url, index) =>
    url && !diAntrean.some((foto) => tertutup(url, index, foto)) ? [fotoDariRekaman(url, index, tempat)] : [],
  );
  const perIndex = new Map(diAntrean.map((foto) => [foto.index, fotoDariAntrean(foto)]));
  return [...dariRekaman, ...perIndex.values()].sort((a, b) => a.index - b.index);
}

export interface EditGrup {
  baru: FotoKirim[];
  /** The rows of queued photos that the user has taken out, for `buangFoto`. */
  buang: string[];
}

/** The photos that a report had before its edit. A new report has none. */
export interface FotoSebelumEdit {
  /** As its record has them. */
  tersimpan: readonly GrupFoto[];
  /** In the upload queue, also the hidden ones. */
  antrean: readonly FotoAntrean[];
}

/** What an edit does to one of the report's own lists. A delivered photo that was taken out only frees its place. */
export function editGrup(
  daftar: readonly FormPhoto[],
  tujuan: Pick<FotoKirim, 'group' | 'label'>,
  { tersimpan, antrean }: FotoSebelumEdit,
): EditGrup {
  const milik = milikInduk(antrean, tujuan.group);
  const menunggu = milik.filter(belumSampai);
  const terisi = menunggu.filter(({ tersembunyi }) => tersembunyi).map(({ index }) => index);
  const dibuang = menunggu.filter(({ id, tersembunyi }) => !tersembunyi && !daftar.some(({ key }) => key === id));
  // While the form was open, they may have moved behind photos that others have added.
  const kini = milik.filter(({ id }) => daftar.some(({ key }) => key === id)).map(({ index }) => index);
  const dikenal = tersimpan.find(({ key }) => key === tujuan.group)?.urls.filter((url) => !isLocalUri(url)) ?? [];
  // A new photo replaces one that was taken out, first of all one that the server has.
  const dahulu = [...dikenal.keys(), ...dibuang.map(({ index }) => index)];
  const indeks = indeksBebas([...indeksTersimpan(daftar), ...kini], { terisi, dahulu });
  return {
    baru: fotoUntukKirim(daftar, tujuan, indeks).map((foto) => {
      const diganti = dibuang.find(({ index }) => index === foto.index)?.hash;
      return { ...foto, dikenal: diganti ? [...dikenal, diganti] : dikenal };
    }),
    buang: dibuang.map(({ id }) => id),
  };
}

function daftarSetelahEdit(urls: readonly string[], daftar: readonly FormPhoto[], refs: readonly FotoRef[]): string[] {
  const tempat = urls.map((url) => (isLocalUri(url) ? '' : url));
  for (const foto of daftar) if (!isNewPhoto(foto)) tempat[foto.index] = foto.url ?? foto.uri;
  for (const { uri, index } of refs) tempat[index] = uri;
  return tempat.filter(Boolean);
}

/** The report's own photo fields as screens show them while its edit waits. `sebelum` has the lists before the edit. */
export function kolomFotoSetelahEdit(sebelum: readonly GrupFoto[], isian: WithPhotos, refs: readonly FotoRef[]) {
  const kolom = sebelum
    .filter(({ key }) => key in isian.photos)
    .map(({ key, urls }) => {
      const baru = refs.filter(({ group, parentChildTempId }) => group === key && !parentChildTempId);
      return [fotoSnapshotField(key).key, daftarSetelahEdit(urls, photosAt(isian, key), baru)] as const;
    });
  return Object.fromEntries(kolom);
}
