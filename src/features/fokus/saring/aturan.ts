import {
  opsiPenyulang,
  opsiSegmen,
  opsiZona,
  sumberPenyulang,
  type TempatTujuan,
} from '@/features/inspeksi-rutin/aturan/tujuan';
import { isPlainObject, parseJson } from '@/shared/util/json';
import { sebutZona } from '@/shared/util/kunci-wilayah';
import { objekAtauKosong } from '@/shared/util/nilai';
import { gabungTeks, rapatkan, teksBersih } from '@/shared/util/teks';

type Teks = string | null;

/** A feeder, or one of its zones, or one segment of that zone. */
export type EntriSaring = TempatTujuan;

/** The parts of the network that the queue is narrowed to. Without any, it shows everything. */
export interface SaringJaringan {
  daftar: readonly EntriSaring[];
}

/** Where something is in the network, as far as that is known. */
export interface LokasiJaringan {
  penyulang?: Teks;
  zona?: Teks;
  segmen?: Teks;
}

/** Stands in place of a location for what no filter may hide, such as unsent work. */
export const LOKASI_SELALU = 'selalu';

/** "tanpaData" means that the item doesn't tell the place that the filter asks for. */
export type HasilCocok = 'cocok' | 'tidak' | 'tanpaData';
export type Pencocok = (lokasi: LokasiJaringan | typeof LOKASI_SELALU | null) => HasilCocok;

export const MAKS_ENTRI_SARING = 6;
export const ENTRI_SARING_KOSONG: EntriSaring = { penyulang: null, zona: null, segmen: null };
export const SARING_JARINGAN_KOSONG: SaringJaringan = { daftar: [] };

/** A name by which places are compared. */
const baku = (nama: Teks | undefined): string => rapatkan(nama).toUpperCase();
const bakuZona = (zona: Teks | undefined): string => baku(zona).replace(/^ZONA /, '');
const bakuSegmen = (segmen: Teks | undefined): string => baku(segmen).replace(/^SEGMEN /, '');

/** Whether two entries name the same feeder, or both none. */
export const samaPenyulang = (a: EntriSaring, b: EntriSaring): boolean => baku(a.penyulang) === baku(b.penyulang);

const kunciEntri = ({ penyulang, zona, segmen }: EntriSaring): string =>
  [baku(penyulang), bakuZona(zona), bakuSegmen(segmen)].join('|');

export const saringAktif = ({ daftar }: SaringJaringan): boolean => daftar.length > 0;

const samaEntri = (a: EntriSaring, b: EntriSaring | undefined) =>
  a.penyulang === b?.penyulang && a.zona === b.zona && a.segmen === b.segmen;

export const samaSaring = (a: SaringJaringan, b: SaringJaringan): boolean =>
  a.daftar.length === b.daftar.length && a.daftar.every((entri, ke) => samaEntri(entri, b.daftar[ke]));

/** A zone counts only with its feeder, and a segment only with its zone. */
export function rapikanEntri(nilai: unknown): EntriSaring {
  const isi = objekAtauKosong(nilai);
  const penyulang = teksBersih(isi.penyulang);
  const zona = penyulang && teksBersih(isi.zona);
  return { penyulang, zona, segmen: zona && teksBersih(isi.segmen) };
}

/** Keeps the first entries that name a feeder, each place once. An earlier version stored a single entry. */
export function rapikanSaring(nilai: unknown): SaringJaringan {
  const isi = objekAtauKosong(nilai);
  const calon: readonly unknown[] = Array.isArray(isi.daftar) ? isi.daftar : 'penyulang' in isi ? [isi] : [];
  const unik = new Map<string, EntriSaring>();
  for (const satu of calon) {
    const entri = rapikanEntri(satu);
    if (entri.penyulang && !unik.has(kunciEntri(entri))) unik.set(kunciEntri(entri), entri);
    if (unik.size === MAKS_ENTRI_SARING) break;
  }
  return unik.size > 0 ? { daftar: [...unik.values()] } : SARING_JARINGAN_KOSONG;
}

export function bacaSaringTersimpan(teks: string | null): SaringJaringan {
  const isi = parseJson(teks ?? '');
  return isPlainObject(isi) ? rapikanSaring(isi) : SARING_JARINGAN_KOSONG;
}

/**
 * The filter in the names that the phone knows. An entry whose feeder is gone is dropped; one whose zone or segment is gone
 * takes the whole of what is left. The same object when nothing changes.
 */
export function sahkanSaring(saring: SaringJaringan, sumber: readonly TempatTujuan[]): SaringJaringan {
  if (!saringAktif(saring) || sumber.length === 0) return saring;
  const cari = (opsi: readonly string[], nama: Teks) =>
    (nama && opsi.find((satu) => baku(satu) === baku(nama))) || null;
  const semuaPenyulang = opsiPenyulang(sumber);
  const disahkan = rapikanSaring({
    daftar: saring.daftar.map((entri) => {
      const penyulang = cari(semuaPenyulang, entri.penyulang);
      const milik = sumberPenyulang(sumber, penyulang);
      const zona = cari(opsiZona(milik), entri.zona);
      return { penyulang, zona, segmen: cari(opsiSegmen(milik, zona), entri.segmen) };
    }),
  });
  return samaSaring(saring, disahkan) ? saring : disahkan;
}

function pencocokEntri(entri: EntriSaring): (lokasi: LokasiJaringan) => HasilCocok {
  const tingkat = [
    { dicari: baku(entri.penyulang), dari: ({ penyulang }: LokasiJaringan) => baku(penyulang) },
    { dicari: bakuZona(entri.zona), dari: ({ zona }: LokasiJaringan) => bakuZona(zona) },
    { dicari: entri.zona ? bakuSegmen(entri.segmen) : '', dari: ({ segmen }: LokasiJaringan) => bakuSegmen(segmen) },
  ].filter(({ dicari }) => dicari !== '');
  return (lokasi) => {
    for (const { dicari, dari } of tingkat) {
      const nama = dari(lokasi);
      if (nama === '') return 'tanpaData';
      if (nama !== dicari) return 'tidak';
    }
    return 'cocok';
  };
}

const TANPA_LOKASI: LokasiJaringan = {};

export function pencocokSaring(saring: SaringJaringan): Pencocok {
  if (!saringAktif(saring)) return () => 'cocok';
  const semua = saring.daftar.map(pencocokEntri);
  return (lokasi) => {
    if (lokasi === LOKASI_SELALU) return 'cocok';
    let hasil: HasilCocok = 'tidak';
    for (const cocok of semua) {
      const satu = cocok(lokasi ?? TANPA_LOKASI);
      if (satu === 'cocok') return satu;
      if (satu === 'tanpaData') hasil = satu;
    }
    return hasil;
  };
}

interface HasilSaring<Item> {
  items: readonly Item[];
  /** Hidden because nobody knows where they are. They are counted, so that nothing vanishes in silence. */
  tanpaData: readonly Item[];
}

export function saringLokasi<Item>(
  items: readonly Item[],
  lokasiDari: (item: Item) => Parameters<Pencocok>[0],
  { cocok, aktif }: { cocok: Pencocok; aktif: boolean },
): HasilSaring<Item> {
  if (!aktif) return { items, tanpaData: [] };
  const hasil = items.map((item) => ({ item, cocok: cocok(lokasiDari(item)) }));
  const yang = (dicari: HasilCocok) => hasil.flatMap((satu) => (satu.cocok === dicari ? [satu.item] : []));
  return { items: yang('cocok'), tanpaData: yang('tanpaData') };
}

/** The place of an item, or else of the substation that it is about. */
export const lokasiAtauGardu = (
  lokasi: LokasiJaringan | null | undefined,
  lokasiGardu: LokasiJaringan | null | undefined,
): LokasiJaringan | null => (lokasi && baku(lokasi.penyulang) ? lokasi : (lokasiGardu ?? null));

/** The substation that a task's keys name, "gardu:<module>:<id>". */
export function idGarduDariKunci(kunci: readonly string[]): string | null {
  for (const satu of kunci) {
    const id = /^gardu:[^:]*:(.+)$/s.exec(satu)?.[1];
    if (id) return id;
  }
  return null;
}

const labelZona = (zona: string | null): string => (zona?.trim() ? sebutZona(zona.trim()) : '');

/** "Anggrek › Zona 1 › Segmen 2". */
export function labelEntri({ penyulang, zona, segmen }: EntriSaring): string {
  return penyulang?.trim() ? gabungTeks(' › ', [penyulang.trim(), labelZona(zona), segmen?.trim()]) : '';
}

export const labelSaring = ({ daftar }: SaringJaringan): string => gabungTeks(' + ', daftar.map(labelEntri));

/** The name of an entry's smallest part. */
export function labelEntriRingkas({ penyulang, zona, segmen }: EntriSaring): string {
  return penyulang?.trim() ? segmen?.trim() || labelZona(zona) || penyulang.trim() : '';
}

/** The first entry and how many there are beside it, such as "Segmen 2 +1". */
export function labelSaringRingkas({ daftar: [pertama, ...lainnya] }: SaringJaringan): string {
  if (!pertama) return '';
  return labelEntriRingkas(pertama) + (lainnya.length > 0 ? ` +${lainnya.length}` : '');
}

const tingkat = ({ zona, segmen }: EntriSaring) => (segmen ? 'segmen' : zona ? 'zona' : 'penyulang');

/** How many items are hidden because they don't tell where they are. Empty for none. */
export function teksTanpaData({ daftar }: SaringJaringan, jumlah: number): string {
  if (jumlah <= 0) return '';
  const [satu, ...lain] = new Set(daftar.map(tingkat));
  return `${jumlah} item tanpa data ${satu && lain.length === 0 ? satu : 'lokasi'} disembunyikan`;
}

const ZOOM_TITIK = 15;
const [ZOOM_TERJAUH, ZOOM_TERDEKAT] = [11, 16];

/** Where the map looks to show all these points. Null without any. */
export function pusatTitik(
  titik: readonly (readonly [lat: number, lng: number])[],
): { lat: number; lng: number; zoom: number } | null {
  let [utara, selatan, timur, barat] = [-Infinity, Infinity, -Infinity, Infinity];
  for (const [lat, lng] of titik) {
    if (!Number.isFinite(lat) || !Number.isFinite(lng)) continue;
    utara = Math.max(utara, lat);
    selatan = Math.min(selatan, lat);
    timur = Math.max(timur, lng);
    barat = Math.min(barat, lng);
  }
  if (utara < selatan) return null;
  const lat = (utara + selatan) / 2;
  const bentang = Math.max(utara - selatan, (timur - barat) * Math.cos((lat * Math.PI) / 180));
  const zoom = Math.floor(Math.log2(360 / bentang)) - 1;
  return {
    lat,
    lng: (timur + barat) / 2,
    zoom: bentang === 0 ? ZOOM_TITIK : Math.min(ZOOM_TERDEKAT, Math.max(ZOOM_TERJAUH, zoom)),
  };
}
