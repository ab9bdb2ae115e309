import { haversineDistanceMeters } from '@/shared/geo/jarak';
import type { Koordinat } from '@/shared/geo/koordinat';
import { alihDiDaftar } from '@/shared/util/alih';
import { ingatPerObjek } from '@/shared/util/ingat';
import { gabungTeks } from '@/shared/util/teks';
import { naik } from '@/shared/util/urutan';

import { chipJenisTugas, cocokItemTemuan, type ChipJenis } from './aturan';
import type { ItemTugas } from './item';
import type { StatusTampil } from './status';

// The search, the filters and the order of the task box.

const WILAYAH = ['up3', 'ulp', 'penyulang', 'zona'] as const;
export type KunciDimensi = (typeof WILAYAH)[number] | 'kategori' | 'jenisTemuan';
export const DIMENSI_TUGAS: readonly KunciDimensi[] = [...WILAYAH, 'kategori', 'jenisTemuan'];

/** What the user has chosen to see in one group. An empty list leaves nothing out. */
export interface SaringanTugas extends Readonly<Record<KunciDimensi, readonly string[]>> {
  search: string;
  status: readonly StatusTampil[];
  /** The one kind of work that shows. */
  chip: ChipJenis | null;
}

export const SARINGAN_KOSONG: SaringanTugas = {
  search: '',
  status: [],
  chip: null,
  up3: [],
  ulp: [],
  penyulang: [],
  zona: [],
  kategori: [],
  jenisTemuan: [],
};

export const kueriCari = ({ search }: SaringanTugas): string => search.trim().toLowerCase();

/** How many dimensions narrow the list, the kind of work among them. */
export const jumlahDimensiAktif = (saringan: SaringanTugas): number =>
  DIMENSI_TUGAS.filter((dimensi) => saringan[dimensi].length > 0).length + Number(saringan.chip !== null);

/** Empties the dimensions. The search and the statuses have controls of their own. */
export const lepasDimensi = ({ search, status }: SaringanTugas): SaringanTugas => ({
  ...SARINGAN_KOSONG,
  search,
  status,
});

export function alihDimensi(saringan: SaringanTugas, dimensi: KunciDimensi, nilai: string): SaringanTugas {
  return { ...saringan, [dimensi]: alihDiDaftar(saringan[dimensi], nilai) };
}

/** A task's texts are joined once, since each letter of a search goes through all of them. */
const teksCari = ingatPerObjek((item: ItemTugas): string => {
  const { kode, jenisLabel, objek, ringkasan, up3, ulp, penyulang, zona, segmen, kodeGardu } = item;
  const bagian = [kode, jenisLabel, objek, ringkasan, up3, ulp, penyulang, zona, segmen, kodeGardu];
  return gabungTeks(' ', bagian).toLowerCase();
});

/** `kueri` is in lower case. It may span two of the task's texts. */
export const tugasCocokQ = (item: ItemTugas, kueri: string): boolean => !kueri || teksCari(item).includes(kueri);

/** Whether a task passes the dimensions, but for one. Its values are compared as they are. */
export function cocokWilayahSaringan(
  item: ItemTugas,
  saringan: SaringanTugas,
  kecuali: KunciDimensi | null = null,
): boolean {
  const cocok = WILAYAH.every((dimensi) => {
    const dipilih = saringan[dimensi];
    const nilai = item[dimensi];
    return dimensi === kecuali || dipilih.length === 0 || (!!nilai && dipilih.includes(nilai));
  });
  return (
    cocok &&
    cocokItemTemuan(
      item,
      kecuali === 'kategori' ? [] : saringan.kategori,
      kecuali === 'jenisTemuan' ? [] : saringan.jenisTemuan,
    )
  );
}

/** Anything that can be chosen: a dimension, the status or the kind. */
type Pilihan = KunciDimensi | 'status' | 'chip';

export interface OpsiTugas {
  key: string;
  count: number;
}

export interface TugasTersaring {
  daftar: readonly ItemTugas[];
  jumlahStatus: ReadonlyMap<StatusTampil, number>;
  jumlahChip: ReadonlyMap<string, number>;
  /** The values of a dimension, with the number of tasks that have them. It goes through the tasks when it is called. */
  opsi: (dimensi: KunciDimensi) => OpsiTugas[];
}

function hitung<Kunci>(tugas: readonly ItemTugas[], nilai: (item: ItemTugas) => readonly (Kunci | null)[]) {
  const jumlah = new Map<Kunci, number>();
  for (const item of tugas) {
    for (const satu of new Set(nilai(item))) if (satu) jumlah.set(satu, (jumlah.get(satu) ?? 0) + 1);
  }
  return jumlah;
}

function nilaiDimensi(item: ItemTugas, dimensi: KunciDimensi, { kategori }: SaringanTugas): readonly (string | null)[] {
  const { itemTemuan = [] } = item;
  if (dimensi === 'kategori') return itemTemuan.map((satu) => satu.kategori);
  if (dimensi !== 'jenisTemuan') return [item[dimensi]];
  return itemTemuan.flatMap((satu) =>
    kategori.length === 0 || (satu.kategori !== null && kategori.includes(satu.kategori)) ? satu.jenis : [],
  );
}

/**
 * The tasks of one group that pass, and what the filters offer. All counts follow the search and the other choices, but
 * not the choice that they belong to.
 */
export function saringTugas(tugas: readonly ItemTugas[], saringan: SaringanTugas): TugasTersaring {
  const { status, chip } = saringan;
  const kueri = kueriCari(saringan);
  const ditemukan = tugas.filter((item) => tugasCocokQ(item, kueri));
  const lolos = (kecuali?: Pilihan) => {
    const dimensi = kecuali === 'status' || kecuali === 'chip' ? null : (kecuali ?? null);
    return ditemukan.filter(
      (item) =>
        (kecuali === 'status' || status.length === 0 || status.includes(item.statusTampil)) &&
        (kecuali === 'chip' || !chip || chipJenisTugas(item) === chip) &&
        cocokWilayahSaringan(item, saringan, dimensi),
    );
  };
  const daftar = lolos();
  // Leaving out a choice that wasn't made changes nothing.
  const tanpa = (pilihan: Pilihan) => ((saringan[pilihan]?.length ?? 0) > 0 ? lolos(pilihan) : daftar);
  return {
    daftar,
    jumlahStatus: hitung(tanpa('status'), ({ statusTampil }) => [statusTampil]),
    jumlahChip: hitung<string>(tanpa('chip'), (item) => [chipJenisTugas(item)]),
    opsi: (dimensi) =>
      [...hitung<string>(tanpa(dimensi), (item) => nilaiDimensi(item, dimensi, saringan))]
        .map(([key, count]) => ({ key, count }))
        .sort((a, b) => a.key.localeCompare(b.key)),
  };
}

/** What is late comes first, then what is due soonest, then what is nearest. Without a position the order stays. */
export function urutkanMenurutJarak(tugas: readonly ItemTugas[], posisi: Koordinat | null): readonly ItemTugas[] {
  if (!posisi) return tugas;
  const berjarak = tugas.map((item) => {
    const { latitude, longitude } = item;
    const bertitik = latitude !== null && longitude !== null;
    return { item, jarak: bertitik ? haversineDistanceMeters(posisi, { latitude, longitude }) : Infinity };
  });
  berjarak.sort((a, b) => {
    const [x, y] = [a.item, b.item];
    if (x.terlambat !== y.terlambat) return x.terlambat ? -1 : 1;
    if ((x.tenggat ?? '') !== (y.tenggat ?? '')) {
      if (!x.tenggat || !y.tenggat) return x.tenggat ? -1 : 1;
      return naik(x.tenggat, y.tenggat);
    }
    return a.jarak === b.jarak ? 0 : a.jarak - b.jarak;
  });
  return berjarak.map(({ item }) => item);
}

/** The tasks with refused work orders added. One that the task box has too is there once. */
export function denganDitolak(items: readonly ItemTugas[], ditolak: readonly ItemTugas[]): readonly ItemTugas[] {
  if (ditolak.length === 0) return items;
  const ada = new Set(items.flatMap(({ sumber, id }) => (sumber === 'WO' ? id : [])));
  return [...items, ...ditolak.filter(({ id }) => !ada.has(id))];
}
