import { bacaTautanMaster } from '@/shared/master/material';
import type { PlainObject } from '@/shared/util/json';
import { angkaLonggar, daftarDari, teksAtauNull } from '@/shared/util/nilai';

const umum = ({ item, jumlah, satuan }: PlainObject, ke: number) => ({
  urutan: ke + 1,
  item: teksAtauNull(item),
  jumlah: angkaLonggar(jumlah),
  satuan: teksAtauNull(satuan),
});

const pekerjaan = (baris: PlainObject, ke: number) => ({
  ...umum(baris, ke),
  kategoriPkr: teksAtauNull(baris.kategoriPkr),
  jenisPkr: teksAtauNull(baris.jenisPkr),
  tindakan: teksAtauNull(baris.tindakan),
});

const material = (baris: PlainObject, ke: number) => ({
  ...umum(baris, ke),
  kategori: teksAtauNull(baris.kategori),
  ...bacaTautanMaster(baris),
});

type Susun = (baris: PlainObject, ke: number) => PlainObject;

const UNTUK_KIRIM: Readonly<Record<string, { diRekaman: string; susun: Susun }>> = {
  'children.items': { diRekaman: 'items', susun: pekerjaan },
  'children.material': { diRekaman: 'materials', susun: material },
};

/** Whether an edit names the work items and the materials of its report, and not only one of the two. */
export const isRincianLengkap = (isian: PlainObject) => Object.keys(UNTUK_KIRIM).every((nama) => nama in isian);

/** The work items and the materials that a record has, as an edit sends them. */
export function rincianDariRekaman(rekaman: PlainObject): PlainObject {
  const daftar = Object.entries(UNTUK_KIRIM).filter(([, { diRekaman }]) => Array.isArray(rekaman[diRekaman]));
  return Object.fromEntries(
    daftar.map(([nama, { diRekaman, susun }]) => [nama, daftarDari(rekaman[diRekaman], (baris) => baris).map(susun)]),
  );
}
