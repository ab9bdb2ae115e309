import { photoIdentity } from '@/shared/offline/record-photos';
import { daftarAlamat } from '@/shared/schemas/dasar';
import type { PlainObject } from '@/shared/util/json';
import { daftarDari } from '@/shared/util/nilai';

import type { TigaVersi } from './bentrok';
import { EVIDENCE } from './isian';

const MEDAN_FOTO = ['fotoSebelumUrls', 'fotoSementaraUrls', 'fotoSesudahUrls'];

const barisDari = (isian: PlainObject): PlainObject[] => daftarDari(isian[EVIDENCE], (baris) => baris);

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

/** Finds the row that the author saw of one at the server. Made on this phone, it may lack the server's id: its kind tells it then. */
function pencariSemula(lama: readonly PlainObject[], diServer: readonly PlainObject[]) {
  const tanpaId = lama.filter((baris) => !diServer.some((satu) => samaBaris(satu, baris)));
  return (baris: PlainObject): PlainObject | undefined =>
    lama.find((satu) => samaBaris(satu, baris)) ?? tanpaId.find(({ jenis }) => jenis === baris.jenis);
}

/**
 * The server's fields without these photos. They stay whatever the edit does, so they are no reason to refuse it. Neither are the
 * rows that earlier edits of the author have removed, and that are only still there for such photos.
 */
export function tanpaFotoRekan(versi: VersiLengkap, sebelumnya: readonly PlainObject[] = []): PlainObject {
  const { seen, theirs } = versi;
  if (!Array.isArray(theirs[EVIDENCE])) return theirs;
  const dariRekan = pengenalFotoRekan(versi);
  const diServer = barisDari(theirs);
  const semula = pencariSemula(barisDari(seen), diServer);
  const pernahAda = sebelumnya.flatMap(barisDari);
  const eviden = diServer.flatMap((baris) => {
    const foto = MEDAN_FOTO.map((nama) => [nama, daftarAlamat(baris[nama]).filter((url) => !dariRekan(url))] as const);
    const dihapus = !semula(baris) && pernahAda.some((satu) => samaBaris(satu, baris) || satu.jenis === baris.jenis);
    if (dihapus && foto.every(([, urls]) => urls.length === 0)) return [];
    return [{ ...baris, ...Object.fromEntries(foto) }];
  });
  return { ...theirs, [EVIDENCE]: eviden };
}

/**
 * The fields of an edit with the evidence that others have added since its author saw the report: their photos in his rows, and
 * their rows behind his. A row that he has removed stays with their photos only. The server replaces all rows, and would delete
 * what the edit doesn't name.
 */
export function denganEvidenRekan(versi: VersiLengkap): PlainObject {
  const { seen, mine, theirs } = versi;
  if (!Array.isArray(mine[EVIDENCE])) return mine;
  const milik = barisDari(mine);
  const diServer = barisDari(theirs);
  const semula = pencariSemula(barisDari(seen), diServer);
  /** The author's row that takes the photos of one at the server. He may have removed that one and made another of its kind. */
  function penerus(baris: PlainObject): PlainObject | undefined {
    const dulu = semula(baris);
    const sama = milik.find((satu) => samaBaris(satu, baris) || (dulu && samaBaris(satu, dulu)));
    return sama ?? (dulu && milik.find(({ jenis }) => jenis === dulu.jenis));
  }

  const dariRekan = pengenalFotoRekan(versi);
  const denganFotoRekan = (baris: PlainObject): PlainObject => {
    const asal = diServer.filter((satu) => penerus(satu) === baris);
    const foto = MEDAN_FOTO.map((nama) => {
      const rekan = asal.flatMap((satu) => daftarAlamat(satu[nama]).filter(dariRekan));
      return [nama, [...daftarAlamat(baris[nama]), ...rekan]] as const;
    });
    return { ...baris, ...Object.fromEntries(foto) };
  };
  const tambahan = diServer.flatMap((baris) => {
    if (penerus(baris)) return [];
    const dihapus = semula(baris) !== undefined;
    const foto = MEDAN_FOTO.map((nama) => {
      return [nama, daftarAlamat(baris[nama]).filter((url) => !dihapus || dariRekan(url))] as const;
    });
    if (dihapus && foto.every(([, urls]) => urls.length === 0)) return [];
    const { id, jenis, keterangan } = baris;
    return [{ tempClientId: id, jenis, keterangan, ...Object.fromEntries(foto) }];
  });
  const eviden = [...milik.map(denganFotoRekan), ...tambahan];
  return { ...mine, [EVIDENCE]: eviden.map((baris, ke) => ({ ...baris, urutan: ke + 1 })) };
}
