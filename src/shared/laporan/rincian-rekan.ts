import { bacaTautanMaster } from '@/shared/master/material';
import { LIST_PREFIX } from '@/shared/mutation-queue/isian';
import type { PlainObject } from '@/shared/util/json';
import { angkaLonggar, daftarDari, objekAtauKosong, teksAtauNull } from '@/shared/util/nilai';

const umum = ({ item, jumlah, satuan }: PlainObject, ke: number) => ({
  urutan: ke + 1,
  item: teksAtauNull(item),
  jumlah: angkaLonggar(jumlah),
  satuan: teksAtauNull(satuan),
});

/** The rows of a record as an edit sends them. */
const UNTUK_KIRIM: Readonly<Record<string, (baris: PlainObject, ke: number) => PlainObject>> = {
  items: (baris, ke) => ({
    ...umum(baris, ke),
    kategoriPkr: teksAtauNull(baris.kategoriPkr),
    jenisPkr: teksAtauNull(baris.jenisPkr),
    tindakan: teksAtauNull(baris.tindakan),
  }),
  material: (baris, ke) => ({
    ...umum(baris, ke),
    kategori: teksAtauNull(baris.kategori),
    ...bacaTautanMaster(baris),
  }),
};

/**
 * The changes of an edit as it sends them, after they were compared by `splitLists`. The lists that its author has left alone
 * are those of the server.
 */
export function gabungRincian(
  changes: PlainObject,
  { mine, theirs }: Record<'mine' | 'theirs', PlainObject>,
): PlainObject {
  const milik = objekAtauKosong(mine.children);
  const berubah = Object.keys(milik).filter((nama) => LIST_PREFIX + nama in changes);
  const isian = Object.fromEntries(Object.entries(changes).filter(([nama]) => !nama.startsWith(LIST_PREFIX)));
  if (berubah.length === 0) return isian;
  const diServer = objekAtauKosong(theirs.children);
  const daftar = Object.entries(milik).map(([nama, baris]) => {
    const untukKirim = UNTUK_KIRIM[nama];
    if (berubah.includes(nama) || !untukKirim || !Array.isArray(diServer[nama])) return [nama, baris] as const;
    return [nama, daftarDari(diServer[nama], (satu) => satu).map(untukKirim)] as const;
  });
  return { ...isian, children: Object.fromEntries(daftar) };
}
