import {
  isNewPhoto,
  photosAt,
  storedIdentity,
  storedPhoto,
  type FormPhoto,
  type StoredPhoto,
  type WithPhotos,
} from '@/shared/form/photos';
import type { FotoAntrean } from '@/shared/foto-queue/queue/hitung';
import { isLocalUri } from '@/shared/foto-queue/validasi';
import { versiFoto } from '@/shared/foto/alamat';
import { photoIdentity } from '@/shared/offline/record-photos';
import { daftarAlamat } from '@/shared/schemas/dasar';
import { objekAtauKosong } from '@/shared/util/nilai';

import type { AntreanEdit } from './antrean-edit';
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

/** The same where the server couldn't be asked: an address that holds a photo's hash tells that it has arrived. */
export const tercantumDi = (foto: FotoAntrean, urls: readonly string[]): boolean =>
  urls.some((url) => samaFoto(foto, url) || (foto.hash !== null && url.includes(foto.hash)));

/**
 * The waiting photos of one list that may be in the record already: it has an address that no photo of the queue explains.
 * `tanyakanFoto` finds out.
 */
export function mungkinSampai(urls: readonly string[], antrean: readonly FotoAntrean[]): FotoAntrean[] {
  const adaYangAsing = urls.some((url) => url && !antrean.some((foto) => samaFoto(foto, url)));
  return adaYangAsing ? antrean.filter(belumSampai) : [];
}

/** A photo of the queue in a form. Its key is its row's id, by which the save finds it again. */
export function fotoDariAntrean({ id, index, localPath, hash }: FotoAntrean): StoredPhoto {
  return { key: id, stage: 'stored', uri: localPath, index, hash };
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

/**
 * Whether a queued photo takes the place of one that the record names. Once the server has it in that list, it has done so, and an equal
 * picture there is somebody else's.
 */
const menggantikan = ({ hash, replaces }: FotoAntrean, url: string, urls: readonly string[]): boolean =>
  replaces?.includes(photoIdentity(url)) === true && !urls.some((satu) => photoIdentity(satu) === hash);

/** Whether a queued photo is one that the record names, or takes its place. */
function menutup(foto: FotoAntrean, urls: readonly string[], index: number): boolean {
  const url = urls[index]!;
  if (samaFoto(foto, url) || foto.hash === photoIdentity(url)) return true;
  return foto.replaces ? menggantikan(foto, url, urls) : foto.index === index;
}

/** Whether a queued photo is an earlier one again, or takes its place. */
const menyusul = (baru: FotoAntrean, { hash, index }: FotoAntrean): boolean =>
  hash && baru.replaces ? [baru.hash, ...baru.replaces].includes(hash) : baru.index === index;

/** One of the report's own lists, for its form. The queue knows a photo's index better than a list with gaps does. */
export function fotoTersimpan({ urls, antrean, ...tempat }: SumberGrup): StoredPhoto[] {
  const diAntrean = milikInduk(antrean, tempat.group);
  const dariRekaman = urls.flatMap((url, index) =>
    url && !diAntrean.some((foto) => menutup(foto, urls, index)) ? [fotoDariRekaman(url, index, tempat)] : [],
  );
  const terakhir = diAntrean.filter((foto, ke) => !diAntrean.slice(ke + 1).some((baru) => menyusul(baru, foto)));
  return [...dariRekaman, ...terakhir.map(fotoDariAntrean)].sort((a, b) => a.index - b.index);
}

export interface EditGrup {
  baru: FotoKirim[];
  /** The rows of queued photos that the user has taken out, for `buangFoto`. */
  buang: string[];
}

/** The photos that a report had before its edit. A new report has none. */
export interface FotoSebelumEdit extends AntreanEdit {
  /** As its record has them. */
  tersimpan: readonly GrupFoto[];
}

export const TANPA_FOTO: FotoSebelumEdit = { tersimpan: [], antrean: [], susulan: [] };

/** A place from which the user has taken a photo out. */
interface TempatKosong {
  index: number;
  /** The photos of which the server may have one there. */
  foto: string[];
}

/** If the new photos are too few for all of them, first those where the server is known to have one. */
function tempatKosong(
  daftar: readonly FormPhoto[],
  urls: readonly string[],
  milik: readonly FotoAntrean[],
): TempatKosong[] {
  // The queue may have forgotten a delivered photo since the form was opened.
  const alamat = daftar.flatMap((foto) => (isNewPhoto(foto) ? [] : storedIdentity(foto)));
  const tetap = milik.filter(({ id }) => daftar.some(({ key }) => key === id));
  const kosong = urls.flatMap((url, index): TempatKosong[] => {
    const satu = photoIdentity(url);
    const masihAda =
      !url || isLocalUri(url) || alamat.includes(satu) || tetap.some((foto) => menutup(foto, urls, index));
    // An old copy also names what a delivered photo has replaced since.
    const sudahDiganti = milik.some((foto) => !belumSampai(foto) && menggantikan(foto, url, urls));
    return masihAda || sudahDiganti ? [] : [{ index, foto: [satu] }];
  });
  for (const [ke, lama] of milik.entries()) {
    // The server may have a waiting photo's picture from before. An older photo that also waits then takes that place.
    const penerus = belumSampai(lama) ? tetap : tetap.filter((foto) => milik.indexOf(foto) > ke);
    if (lama.tersembunyi || tetap.includes(lama) || penerus.some((baru) => menyusul(baru, lama))) continue;
    // While it waits, the server may still have the one before it, which may also have been picked again for another place.
    const sebelumnya = belumSampai(lama) ? lama.replaces : null;
    const foto = [lama.hash, ...(sebelumnya ?? [])].flatMap((satu) => (satu && !alamat.includes(satu) ? satu : []));
    const tempat = kosong.find((satu) => satu.foto.some((ada) => foto.includes(ada)));
    // In a list with gaps, the queue knows the index better. One that was only picked again has another.
    if (tempat && foto.includes(tempat.foto[0]!)) tempat.index = lama.index;
    if (tempat) tempat.foto.push(...foto);
    else kosong.push({ index: lama.index, foto });
  }
  const diServer = [...urls.map(photoIdentity), ...milik.map((foto) => (belumSampai(foto) ? null : foto.hash))];
  const terisi = ({ foto }: TempatKosong) => Number(foto.some((satu) => diServer.includes(satu)));
  const cukup = daftar.filter(isNewPhoto).length >= kosong.length;
  return cukup ? kosong : kosong.sort((a, b) => terisi(b) - terisi(a));
}

/**
 * What an edit does to one of the report's own lists. Each new photo takes the place of one that was taken out, as far as there
 * are such. A delivered photo that was taken out without a new one stays at the server.
 */
export function editGrup(
  daftar: readonly FormPhoto[],
  tujuan: Pick<FotoKirim, 'group' | 'label'>,
  { tersimpan, antrean, susulan }: FotoSebelumEdit,
): EditGrup {
  const milik = milikInduk(antrean, tujuan.group);
  const menunggu = milik.filter(belumSampai);
  const diForm = milik.filter(({ id }) => daftar.some(({ key }) => key === id));
  // Who has picked the same picture twice has two photos. His form shows one of them, which stands for both.
  const tetap = (foto: FotoAntrean) => diForm.some((ada) => ada === foto || (ada.hash && ada.hash === foto.hash));
  const dibuang = menunggu.filter((foto) => !foto.tersembunyi && !tetap(foto));
  const tidakDibuang = menunggu.filter((foto) => !dibuang.includes(foto));
  const terisi = [...tidakDibuang, ...milikInduk(susulan, tujuan.group)].map(({ index }) => index);
  const urls = tersimpan.find(({ key }) => key === tujuan.group)?.urls ?? [];
  // Photos that wait don't count, although an old copy names them by their files, as it does delivered ones. Nor does one that this edit
  // takes out while its row waits, even if it has arrived: only the index that the new photo takes over tells its place.
  const tidakDihitung = (url: string) =>
    menunggu.some(({ localPath }) => localPath === url) || dibuang.some(({ hash }) => hash === photoIdentity(url));
  const knownUrls = urls.filter((url) => !tidakDihitung(url));
  const kosong = tempatKosong(daftar, urls, milik);

  // While the form was open, they may have moved behind photos that others have added.
  const kini = diForm.map(({ index }) => index);
  const dikosongkan = kosong.map(({ index }) => index);
  const bebas = indeksBebas([...indeksTersimpan(daftar), ...kini, ...dikosongkan], { terisi });
  const baru = fotoUntukKirim(daftar, { ...tujuan, knownUrls }, [...dikosongkan, ...bebas]);
  return {
    baru: baru.map((foto, ke) => ({ ...foto, replaces: kosong[ke]?.foto })),
    buang: dibuang.map(({ id }) => id),
  };
}

const diTempatnya = ({ hash, replaces }: FotoRef) => Boolean(hash && replaces?.includes(hash));

/**
 * Gives pictures that were taken out and picked again their own places back, once all are known. No new photo of the same list takes the
 * place of one of them.
 */
export function keTempatSemula(refs: readonly FotoRef[]): FotoRef[] {
  const hasil = refs.map((ref) => ({ ...ref }));
  const sedaftar = ({ group, parentChildTempId }: FotoRef) =>
    hasil.filter((lain) => lain.group === group && lain.parentChildTempId === parentChildTempId);
  for (const ref of hasil) {
    const { hash, index, replaces } = ref;
    const semula = sedaftar(ref).find((lain) => hash && lain.replaces?.includes(hash) && !diTempatnya(lain));
    if (!semula || diTempatnya(ref)) continue;
    Object.assign(ref, { index: semula.index, replaces: semula.replaces });
    Object.assign(semula, { index, replaces });
  }
  return hasil.map((ref) => {
    const { hash, knownUrls, replaces } = ref;
    const lain = sedaftar(ref);
    const pernahAda = hash && lain.some((satu) => satu.replaces?.includes(hash));
    const belumDisebut = pernahAda && !knownUrls?.some((url) => url.includes(hash));
    return {
      ...ref,
      knownUrls: belumDisebut ? [...(knownUrls ?? []), hash] : knownUrls,
      replaces: replaces?.filter((satu) => !lain.some((baru) => baru.hash === satu)),
    };
  });
}

interface SlotSebelumEdit {
  /** The record that the form was filled from. */
  asli: object;
  antrean: readonly FotoAntrean[];
  terhubung: boolean;
}

/**
 * The queued photo that a slot showed, as `usePendingFotoOverride` chooses it: the last one that waits, and without a signal the last
 * one of all. Undefined where it showed the record's first.
 */
function fotoDiSlot(
  milik: readonly FotoAntrean[],
  { urls, terhubung }: { urls: readonly string[]; terhubung: boolean },
): FotoAntrean | undefined {
  const tampil = milik.filter(({ status, tersembunyi, lama }) => !tersembunyi && !lama && status !== 'failed');
  const terakhir = tampil.at(-1);
  if (!terhubung) return terakhir;
  // A delivered one that the record doesn't name has arrived since the form was filled, and waited then.
  const baruSampai = terakhir && !tercantumDi(terakhir, urls) ? terakhir : undefined;
  return tampil.filter(belumSampai).at(-1) ?? baruSampai;
}

/**
 * The new photos of an edit whose form has one slot for each group. Each takes the place of the photo that its slot showed, and
 * not of one that somebody else has put there since. A collage gives way to theirs, which shows the photos that come first.
 */
export function gantiFotoSlot(refs: readonly FotoRef[], { asli, antrean, terhubung }: SlotSebelumEdit): FotoRef[] {
  return refs.map((ref) => {
    const { key, isArray } = fotoSnapshotField(ref.group);
    const tersimpan = objekAtauKosong(asli)[key];
    const milik = milikInduk(antrean, ref.group);
    // A copy that was never read again names delivered photos by their files.
    const urls = daftarAlamat(isArray ? tersimpan : [tersimpan])
      .map((url) => milik.find(({ localPath }) => localPath === url)?.serverUrl ?? url)
      .filter((url) => !isLocalUri(url));
    const diHp = fotoDiSlot(milik, { urls, terhubung });
    const diServer = diHp ? [] : urls.slice(0, 1);
    // A failed photo isn't shown, but gives way too, so that no retry brings it back.
    const dariHp = milik
      .filter((foto) => foto === diHp || tercantumDi(foto, diServer) || foto.status === 'failed')
      .flatMap(({ hash, replaces }) => [hash, ...(replaces ?? [])])
      .filter((satu) => satu !== null);
    return { ...ref, knownUrls: [...urls, ...dariHp], replaces: [...diServer.map(photoIdentity), ...dariHp] };
  });
}

function daftarSetelahEdit(urls: readonly string[], daftar: readonly FormPhoto[], refs: readonly FotoRef[]): string[] {
  const tempat = urls.map((url) => (isLocalUri(url) ? '' : url));
  const terisi = new Set<number>();
  // In a list with gaps, the queue and the record may give two photos the same index.
  function taruh(index: number, alamat: string) {
    const ke = terisi.has(index) ? tempat.length : index;
    terisi.add(ke);
    tempat[ke] = alamat;
  }
  for (const foto of daftar) if (!isNewPhoto(foto)) taruh(foto.index, foto.url ?? foto.uri);
  for (const { uri, index } of refs) taruh(index, uri);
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
