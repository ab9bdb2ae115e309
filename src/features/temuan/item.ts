import type { KlasifikasiTemuan, TemuanJenisEntry } from '@/shared/master/aturan';
import { barisSesuai, rapi, samakan, type BarisDengan } from '@/shared/master/saring';

/** One kind of finding while it is in a form. */
export interface TemuanItemIsian {
  /** Tells the rows of one list apart. It is never sent. */
  key: string;
  /** Null while the master data has no such kind, or several. */
  masterTemuanId: string | null;
  kategori: string;
  jenis: string;
  prioritas: string;
  /** As typed. */
  jumlah: string;
}

/** A kind of finding that is recorded often, and how often. */
export interface SaranTemuan {
  kategori: string;
  jenis: string;
  n: number;
}

type JenisMaster = { readonly id: string } & BarisDengan<'kategori' | 'jenis' | 'prioritas'>;
type Pasangan = BarisDengan<'kategori' | 'jenis'>;

export const LABEL_KLASIFIKASI: Readonly<Record<KlasifikasiTemuan, string>> = {
  VEGETASI: 'Vegetasi',
  NON_VEGETASI: 'Non vegetasi',
};

export const newTemuanItemKey = (): string => `${String(Math.random()).slice(2, 10)}${String(Date.now()).slice(-4)}`;

export const emptyTemuanItem = (): TemuanItemIsian => ({
  key: newTemuanItemKey(),
  masterTemuanId: null,
  kategori: '',
  jenis: '',
  prioritas: '',
  jumlah: '1',
});

export const klasifikasiKategori = (kategori: string | null | undefined): KlasifikasiTemuan =>
  samakan(kategori) === 'vegetasi' ? 'VEGETASI' : 'NON_VEGETASI';

export const adaItemVegetasi = (items: readonly Pasangan[]): boolean =>
  items.some(({ kategori }) => klasifikasiKategori(kategori) === 'VEGETASI');

/** The first row with a category decides. Null while there is none. */
export function klasifikasiDariItems(items: readonly Pasangan[]): KlasifikasiTemuan | null {
  const pertama = items.find(({ kategori }) => rapi(kategori) !== '');
  return pertama ? klasifikasiKategori(pertama.kategori) : null;
}

export const kunciJenis = ({ kategori, jenis }: Pasangan): string => `${samakan(kategori)}|${samakan(jenis)}`;

/** The master kind of a pair. Where several share their names, it would be a guess, and there is none. */
function masterUntuk(master: readonly JenisMaster[], { kategori, jenis }: Pasangan): JenisMaster | null {
  const cocok = rapi(kategori) && rapi(jenis) ? barisSesuai(master, { kategori, jenis }) : [];
  return cocok.length === 1 ? cocok[0]! : null;
}

/** Adds a kind. One that is listed already gets one more. */
export function tambahJenis(
  items: readonly TemuanItemIsian[],
  entri: TemuanJenisEntry,
  master: readonly JenisMaster[],
): readonly TemuanItemIsian[] {
  const kunci = kunciJenis(entri);
  const ada = items.find((baris) => kunciJenis(baris) === kunci);
  if (ada) {
    const jumlah = String((parseInt(ada.jumlah, 10) || 0) + 1);
    return items.map((baris) => (baris === ada ? { ...baris, jumlah } : baris));
  }
  const cocok = masterUntuk(master, entri);
  const { kategori, jenis } = entri;
  const isi = { kategori, jenis, masterTemuanId: cocok?.id ?? null, prioritas: cocok?.prioritas ?? '' };
  return [...items, { ...emptyTemuanItem(), ...isi }];
}

/** Completes rows that were added before the master data was there. Returns the same list when nothing is missing. */
export function lengkapiDariMaster(
  items: readonly TemuanItemIsian[],
  master: readonly JenisMaster[],
): readonly TemuanItemIsian[] {
  const lengkap = items.map((baris) => {
    const cocok = masterUntuk(master, baris);
    if (!cocok) return baris;
    const prioritas = baris.prioritas || cocok.prioritas || '';
    const sama = baris.masterTemuanId === cocok.id && baris.prioritas === prioritas;
    return sama ? baris : { ...baris, masterTemuanId: cocok.id, prioritas };
  });
  return lengkap.every((baris, ke) => baris === items[ke]) ? items : lengkap;
}

interface Dilengkapi {
  /** The form's rows before the master data completed them, and after. */
  kini: readonly TemuanItemIsian[];
  lengkap: readonly TemuanItemIsian[];
}

/**
 * The stored rows that a form was filled with, completed in the same way, except where the user has picked another priority. Changes
 * are found by comparing with them, and what the app adds by itself is none.
 */
export function lengkapiTersimpan(
  tersimpan: readonly TemuanItemIsian[],
  { kini, lengkap }: Dilengkapi,
): readonly TemuanItemIsian[] {
  const sebelum = new Map(kini.map((item) => [item.key, item]));
  const sesudah = new Map(lengkap.map((item) => [item.key, item]));
  return tersimpan.map((item) => {
    const { masterTemuanId, prioritas } = sesudah.get(item.key) ?? item;
    return sebelum.get(item.key)?.prioritas === item.prioritas ? { ...item, masterTemuanId, prioritas } : item;
  });
}

/** The frequent kinds that can be added now and aren't listed yet, as chips. */
export function chipSaranTemuan(
  saran: readonly SaranTemuan[],
  entries: readonly TemuanJenisEntry[],
  items: readonly TemuanItemIsian[],
): { key: string; label: string }[] {
  if (saran.length === 0) return [];
  const perKunci = new Map(entries.map((entri) => [kunciJenis(entri), entri]));
  const terpakai = new Set(items.map(kunciJenis));
  return saran.flatMap((satu) => {
    const key = kunciJenis(satu);
    const entri = perKunci.get(key);
    return entri && !terpakai.has(key) ? [{ key, label: entri.jenis }] : [];
  });
}

const TANPA_PERINGKAT = 99;
const LABEL_PRIORITAS = ['Darurat', 'Tinggi', 'Sedang', 'Rendah'];

/** The digit behind the option's P, as in "P1 - Tinggi". */
export const priorityRank = (opsi: string): number => Number(/p\s*(\d)/i.exec(opsi)?.[1] ?? TANPA_PERINGKAT);

export const priorityLabel = (opsi: string): string => LABEL_PRIORITAS[priorityRank(opsi)] ?? opsi;
