import { bacaTautanMaster } from '@/shared/master/material';
import { daftarAlamat } from '@/shared/schemas/dasar';
import { isPlainObject, type PlainObject } from '@/shared/util/json';
import { angkaLonggar, daftarDari, objekAtauKosong, teksAtauKosong, teksAtauNull } from '@/shared/util/nilai';

import { EVIDENCE } from './medan';

/** The readings of a measurement: currents, then voltages. Those of a balancing stand there twice, before and after it. */
export const ARUS = ['r', 's', 't', 'n'];
export const TEGANGAN = ['ff', 'fn'];
const SISI = ['', 'Sebelum', 'Sesudah'];
export const bacaanDari = (titik: readonly string[]) => titik.flatMap((satu) => SISI.map((sisi) => satu + sisi));
const BACAAN = bacaanDari([...ARUS, ...TEGANGAN]);

export const FOTO_EVIDEN = ['fotoSebelumUrls', 'fotoSementaraUrls', 'fotoSesudahUrls'];

type Susun = (baris: PlainObject, ke: number) => PlainObject;

const umum = ({ item, jumlah, satuan }: PlainObject) => ({
  item: teksAtauNull(item),
  jumlah: angkaLonggar(jumlah),
  satuan: teksAtauNull(satuan),
});

const pekerjaan: Susun = (baris, ke) => ({
  urutan: ke + 1,
  ...umum(baris),
  kategoriPkr: teksAtauNull(baris.kategoriPkr),
  jenisPkr: teksAtauNull(baris.jenisPkr),
  tindakan: teksAtauNull(baris.tindakan),
});

const material: Susun = (baris) => ({
  ...umum(baris),
  kategori: teksAtauNull(baris.kategori),
  ...bacaTautanMaster(baris),
});

const eviden: Susun = (baris, ke) => ({
  tempClientId: baris.id ?? baris.tempClientId,
  urutan: ke + 1,
  jenis: baris.jenis,
  keterangan: teksAtauNull(baris.keterangan),
  ...Object.fromEntries(FOTO_EVIDEN.map((nama) => [nama, daftarAlamat(baris[nama])])),
});

const jurusan: Susun = (baris, ke) => ({
  id: teksAtauKosong(baris.id),
  nomor: angkaLonggar(baris.nomor) ?? ke + 1,
  ...(typeof baris.diseimbangkan === 'boolean' && { diseimbangkan: baris.diseimbangkan }),
  ...Object.fromEntries(BACAAN.filter((nama) => nama in baris).map((nama) => [nama, angkaLonggar(baris[nama])])),
});

/** The fields of an edit that are lists of rows, each with the way in which it sends a row. The server's have more members. */
const SUSUN: Readonly<Record<string, Susun>> = {
  'children.items': pekerjaan,
  'children.material': (baris, ke) => ({ urutan: ke + 1, ...material(baris, ke) }),
  [EVIDENCE]: eviden,
  materials: material,
  jurusan,
};

export const isDaftarBaris = (nama: string) => nama in SUSUN;

/** Reads the rows of such a field as an edit sends them. */
export const untukKirim = (nama: string) => (daftar: unknown) => daftarDari(daftar, (baris) => baris).map(SUSUN[nama]!);

/** The lists of rows beside a report, as a record names them, each with the name of its field in an edit. */
export const DAFTAR_REKAMAN = { items: 'children.items', materials: 'children.material', eviden: EVIDENCE } as const;

/** The name that such a list has in an edit. Any other name stays as it is. */
export const namaDiEdit = (nama: string): string =>
  nama in DAFTAR_REKAMAN ? DAFTAR_REKAMAN[nama as keyof typeof DAFTAR_REKAMAN] : nama;

/** A measurement's directions in the order in which a form has them. The server may have another one. */
function menurutNomor(daftar: unknown): unknown {
  if (!Array.isArray(daftar)) return daftar;
  const nomor = (satu: unknown) => angkaLonggar(objekAtauKosong(satu).nomor) ?? 0;
  return [...(daftar as unknown[])].sort((a, b) => nomor(a) - nomor(b));
}

/** All fields of a record under the names that they have in an edit. */
export function isianDariRekaman(rekaman: unknown): PlainObject {
  const { laporan, ...lain } = objekAtauKosong(rekaman);
  const semua = { ...lain, ...(isPlainObject(laporan) && laporan) };
  const daftar = Object.entries(DAFTAR_REKAMAN).filter(([diRekaman]) => diRekaman in semua);
  return {
    ...semua,
    jurusan: menurutNomor(semua.jurusan),
    ...Object.fromEntries(daftar.map(([diRekaman, nama]) => [nama, semua[diRekaman]])),
  };
}
