import { photoIdentity } from '@/shared/offline/record-photos';
import { daftarAlamat } from '@/shared/schemas/dasar';
import type { PlainObject } from '@/shared/util/json';
import { daftarDari, objekAtauKosong } from '@/shared/util/nilai';

import type { TigaVersi } from './bentrok';

const MEDAN_FOTO = ['fotoSebelumUrls', 'fotoSementaraUrls', 'fotoSesudahUrls'];

const barisDari = (isian: PlainObject): PlainObject[] =>
  daftarDari(objekAtauKosong(isian.children).eviden, (baris) => baris);

const samaBaris = (a: PlainObject, b: PlainObject) =>
  [a.id, a.tempClientId].some((id) => !!id && (id === b.id || id === b.tempClientId));

interface VersiLengkap extends Required<Pick<TigaVersi, 'mine' | 'theirs' | 'ownPhotos'>> {
  seen: PlainObject;
}

/** Tells the photos that others have added to the evidence since its author saw the report. */
function pengenalFotoRekan({ seen, mine, ownPhotos }: VersiLengkap): (url: string) => boolean {
  const dikenal = JSON.stringify([barisDari(mine), barisDari(seen), ownPhotos]);
  return (url) => !dikenal.includes(photoIdentity(url));
}

/** The server's fields without these photos. They stay whatever the edit does, so they are no reason to refuse it. */
export function tanpaFotoRekan(versi: VersiLengkap): PlainObject {
  const { theirs } = versi;
  const anak = objekAtauKosong(theirs.children);
  if (!Array.isArray(anak.eviden)) return theirs;
  const dariRekan = pengenalFotoRekan(versi);
  const eviden = barisDari(theirs).map((baris) => {
    const foto = MEDAN_FOTO.map((nama) => [nama, daftarAlamat(baris[nama]).filter((url) => !dariRekan(url))] as const);
    return { ...baris, ...Object.fromEntries(foto) };
  });
  return { ...theirs, children: { ...anak, eviden } };
}

/**
 * The fields of an edit with the evidence that others have added since its author saw the report: their photos in his rows, and
 * their rows behind his. The server replaces all rows, and would delete what the edit doesn't name.
 */
export function denganEvidenRekan(versi: VersiLengkap): PlainObject {
  const { seen, mine, theirs } = versi;
  const anak = objekAtauKosong(mine.children);
  if (!Array.isArray(anak.eviden)) return mine;
  const milik = barisDari(mine);
  const lama = barisDari(seen);
  const diServer = barisDari(theirs);

  // A row that was made on this phone may not have the server's id yet. Its kind tells it then.
  const tanpaId = lama.filter((baris) => !diServer.some((satu) => samaBaris(satu, baris)));
  const adaSebelumnya = (baris: PlainObject) =>
    [...milik, ...lama].some((satu) => samaBaris(satu, baris)) || tanpaId.some(({ jenis }) => jenis === baris.jenis);
  const barisLama = diServer.filter(adaSebelumnya);
  const barisBaru = diServer.filter((baris) => !adaSebelumnya(baris));

  const dariRekan = pengenalFotoRekan(versi);
  const denganFotoRekan = (baris: PlainObject): PlainObject => {
    const asal =
      barisLama.find((satu) => samaBaris(satu, baris)) ?? barisLama.find(({ jenis }) => jenis === baris.jenis);
    const foto = MEDAN_FOTO.map((nama) => {
      return [nama, [...daftarAlamat(baris[nama]), ...daftarAlamat(asal?.[nama]).filter(dariRekan)]] as const;
    });
    return { ...baris, ...Object.fromEntries(foto) };
  };
  const tambahan = barisBaru.map(({ id, jenis, keterangan, ...baris }, ke) => ({
    tempClientId: id,
    urutan: milik.length + ke + 1,
    jenis,
    keterangan,
    ...Object.fromEntries(MEDAN_FOTO.map((nama) => [nama, daftarAlamat(baris[nama])])),
  }));
  return { ...mine, children: { ...anak, eviden: [...milik.map(denganFotoRekan), ...tambahan] } };
}
