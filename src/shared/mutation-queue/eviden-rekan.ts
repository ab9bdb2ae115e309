import { photoIdentity } from '@/shared/offline/record-photos';
import { daftarAlamat } from '@/shared/schemas/dasar';
import type { PlainObject } from '@/shared/util/json';
import { daftarDari, objekAtauKosong } from '@/shared/util/nilai';

const MEDAN_FOTO = ['fotoSebelumUrls', 'fotoSementaraUrls', 'fotoSesudahUrls'];

const barisDari = (isian: PlainObject): PlainObject[] =>
  daftarDari(objekAtauKosong(isian.children).eviden, (baris) => baris);

const samaBaris = (a: PlainObject, b: PlainObject) =>
  [a.id, a.tempClientId].some((id) => !!id && (id === b.id || id === b.tempClientId));

interface SejakDilihat {
  /** The fields as the author saw them, and as the server has them now. */
  dilihat: PlainObject;
  kini: PlainObject;
  /** The hashes of the photos from this phone. They go by themselves. */
  fotoSendiri: readonly string[];
}

/** Tells the photos that others have added to the evidence since. */
function pengenalFotoRekan(isian: PlainObject, { dilihat, fotoSendiri }: SejakDilihat): (url: string) => boolean {
  const dikenal = JSON.stringify([barisDari(isian), barisDari(dilihat), fotoSendiri]);
  return (url) => !dikenal.includes(photoIdentity(url));
}

/** The server's fields without these photos. They stay whatever the edit does, so they are no reason to refuse it. */
export function tanpaFotoRekan(isian: PlainObject, sejak: SejakDilihat): PlainObject {
  const { kini } = sejak;
  const anak = objekAtauKosong(kini.children);
  if (!Array.isArray(anak.eviden)) return kini;
  const dariRekan = pengenalFotoRekan(isian, sejak);
  const eviden = barisDari(kini).map((baris) => {
    const foto = MEDAN_FOTO.map((nama) => [nama, daftarAlamat(baris[nama]).filter((url) => !dariRekan(url))] as const);
    return { ...baris, ...Object.fromEntries(foto) };
  });
  return { ...kini, children: { ...anak, eviden } };
}

/**
 * The fields of an edit with the evidence that others have added since its author saw the report: their photos in his rows, and
 * their rows behind his. The server replaces all rows, and would delete what the edit doesn't name.
 */
export function denganEvidenRekan(isian: PlainObject, sejak: SejakDilihat): PlainObject {
  const anak = objekAtauKosong(isian.children);
  if (!Array.isArray(anak.eviden)) return isian;
  const milik = barisDari(isian);
  const lama = barisDari(sejak.dilihat);
  const diServer = barisDari(sejak.kini);

  // A row that was made on this phone may not have the server's id yet. Its kind tells it then.
  const tanpaId = lama.filter((baris) => !diServer.some((satu) => samaBaris(satu, baris)));
  const adaSebelumnya = (baris: PlainObject) =>
    [...milik, ...lama].some((satu) => samaBaris(satu, baris)) || tanpaId.some(({ jenis }) => jenis === baris.jenis);
  const barisLama = diServer.filter(adaSebelumnya);
  const barisBaru = diServer.filter((baris) => !adaSebelumnya(baris));

  const dariRekan = pengenalFotoRekan(isian, sejak);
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
  return { ...isian, children: { ...anak, eviden: [...milik.map(denganFotoRekan), ...tambahan] } };
}
