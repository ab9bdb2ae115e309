import { isPhoneFile, photoIdentity } from '@/shared/offline/record-photos';
import { daftarAlamat } from '@/shared/schemas/dasar';
import type { PlainObject } from '@/shared/util/json';
import { teksAtauKosong } from '@/shared/util/nilai';

import type { HasilBaris, VersiBaris } from './baris';
import { same } from './bentrok';
import { FOTO_EVIDEN } from './rincian';

/** A photo of the author's that may have arrived since. */
export interface OwnPhoto {
  hash: string;
  group: string | null;
  /** The names of its row of evidence. */
  rows: readonly (string | null)[];
}

interface VersiEviden extends VersiBaris {
  ownPhotos?: readonly OwnPhoto[];
  /** Whether photos of a row wait on this phone. */
  isAwaited?: (row: PlainObject) => boolean;
}

const isNameOf = ({ id, tempClientId }: PlainObject, name: string | null) =>
  !!name && (name === id || name === tempClientId);

const samaBaris = (a: PlainObject, b: PlainObject) =>
  [a.id, a.tempClientId].some((id) => !!id && (id === b.id || id === b.tempClientId));

const teksDari = ({ jenis, keterangan }: PlainObject) => ({ jenis, keterangan });

const samaTeks = (a: PlainObject, b: PlainObject) => same(teksDari(a), teksDari(b));

/** Finds the row that the author saw of one as it is now. Made on this phone, it may lack the server's id: its kind tells it then. */
function pencariSemula(seen: VersiBaris['seen'], now: VersiBaris['now']) {
  const tanpaId = seen.filter((baris) => !now.some((satu) => samaBaris(satu, baris)));
  return (baris: PlainObject): PlainObject | undefined =>
    seen.find((satu) => samaBaris(satu, baris)) ?? tanpaId.find(({ jenis }) => jenis === baris.jenis);
}

/**
 * Lays what somebody has changed in the evidence over the evidence as it is now, row by row. Photos have rules of their own: those
 * that others have added stay, also in a row that he has removed, and are no clash. The server replaces all rows, and would delete
 * what an edit doesn't name.
 */
export function gabungEviden(versi: VersiEviden): HasilBaris {
  const { seen, mine, now, own, ownPhotos = [], isAwaited = () => false } = versi;
  const semula = pencariSemula(seen, now);

  /** The photos that others have added to a row as it is now. The author may have the same picture in another row. */
  function dariRekan(kini: PlainObject, nama: string): string[] {
    const diBaris = [semula(kini), penerus(kini)].flatMap((baris) => daftarAlamat(baris?.[nama]).map(photoIdentity));
    const dikirim = ownPhotos.filter(
      ({ group, rows }) => `foto${group}urls` === nama.toLowerCase() && rows.some((id) => isNameOf(kini, id)),
    );
    const dikenal = new Set([...diBaris, ...dikirim.map(({ hash }) => hash)]);
    return daftarAlamat(kini[nama]).filter((url) => !dikenal.has(photoIdentity(url)));
  }
  const clashes: string[] = [];

  /** The author's row that takes the photos of one as it is now. He may have removed that one and made another of its kind. */
  function penerus(baris: PlainObject): PlainObject | undefined {
    const dulu = semula(baris);
    const sama = mine.find((satu) => samaBaris(satu, baris) || (dulu && samaBaris(satu, dulu)));
    return sama ?? (dulu && mine.find(({ jenis }) => jenis === dulu.jenis));
  }
  const isOwnText = (baris: PlainObject) => own?.some((satu) => samaBaris(satu, baris) && samaTeks(satu, baris));
  const berubahOlehRekan = (dulu: PlainObject, kini: PlainObject) => !samaTeks(kini, dulu) && !isOwnText(kini);

  const milik = mine.flatMap((baris) => {
    const asal = now.filter((satu) => penerus(satu) === baris);
    const dulu = seen.find((satu) => samaBaris(satu, baris));
    const [kini] = asal;
    const dibiarkan = dulu !== undefined && samaTeks(baris, dulu);
    if (dulu && !kini) {
      if (dibiarkan && !isAwaited(baris)) return [];
      if (!own || own.some((satu) => samaBaris(satu, dulu))) clashes.push(teksAtauKosong(baris.jenis));
    } else if (dulu && kini && !dibiarkan && !samaTeks(kini, baris) && berubahOlehRekan(dulu, kini)) {
      clashes.push(teksAtauKosong(baris.jenis));
    }
    const foto = FOTO_EVIDEN.map((nama) => {
      const ada = asal.flatMap((satu) => daftarAlamat(satu[nama]));
      const dilihat = dulu && kini ? daftarAlamat(dulu[nama]).map(photoIdentity) : [];
      const dihapusRekan = (url: string) =>
        !isPhoneFile(url) &&
        dilihat.includes(photoIdentity(url)) &&
        !ada.some((satu) => photoIdentity(satu) === photoIdentity(url));
      return [
        nama,
        [
          ...daftarAlamat(baris[nama]).filter((url) => !dihapusRekan(url)),
          ...asal.flatMap((satu) => dariRekan(satu, nama)),
        ],
      ] as const;
    });
    return [{ ...baris, ...(dibiarkan && kini && teksDari(kini)), ...Object.fromEntries(foto) }];
  });

  const tambahan = now.flatMap((baris) => {
    if (penerus(baris)) return [];
    const dulu = semula(baris);
    if (!dulu) return [baris];
    if (berubahOlehRekan(dulu, baris)) clashes.push(teksAtauKosong(baris.jenis));
    const foto = FOTO_EVIDEN.map((nama) => [nama, dariRekan(baris, nama)] as const);
    return foto.some(([, urls]) => urls.length > 0) ? [{ ...baris, ...Object.fromEntries(foto) }] : [];
  });
  return { rows: [...milik, ...tambahan].map((baris, ke) => ({ ...baris, urutan: ke + 1 })), clashes };
}
