import type { BarisPekerjaan, PekerjaanEntry } from '@/shared/master/aturan';
import { duaArti } from '@/shared/util/angka';
import { gabungTeks, rapatkan } from '@/shared/util/teks';

import type { PekerjaanWo } from '../rekaman';

/** The rows of the job catalogue. */
export type Katalog = readonly BarisPekerjaan[];

/** A job that is asked for, while it is being filled in. */
export interface BarisPekerjaanWo {
  key: string;
  kategoriPkr: string;
  jenisPkr: string;
  item: string;
  tindakan: string;
  /** As typed. */
  jumlah: string;
  satuan: string;
}

let nomorBaris = 0;

export function barisPekerjaanKosong(): BarisPekerjaanWo {
  nomorBaris += 1;
  const key = `pkr-${Date.now().toString(36)}-${nomorBaris}`;
  return { key, kategoriPkr: '', jenisPkr: '', item: '', tindakan: '', jumlah: '', satuan: '' };
}

const rapi = (nilai: string | null | undefined) => (nilai ?? '').trim();

type Kolom = 'kategori' | 'jenis' | 'item' | 'tindakan';

/** The catalogue's rows with these values. */
function saring(master: Katalog, dicari: Partial<Record<Kolom, string>>): Katalog {
  const syarat = Object.entries(dicari) as [Kolom, string][];
  return master.filter((baris) => syarat.every(([kolom, nilai]) => rapi(baris[kolom]) === rapi(nilai)));
}

function pilihan(master: Katalog, kolom: Kolom): string[] {
  return [...new Set(master.map((baris) => rapi(baris[kolom])).filter(Boolean))].sort();
}

/** What can be chosen in a row, given what it holds already. */
export function opsiBarisPekerjaan(master: Katalog, { kategoriPkr, jenisPkr, item }: BarisPekerjaanWo) {
  const sekategori = saring(master, { kategori: kategoriPkr });
  const sejenis = saring(sekategori, { jenis: jenisPkr });
  const items = pilihan(sejenis, 'item');
  const jenisPunyaItem = items.length > 0;
  const setindakan = jenisPunyaItem ? saring(sejenis, { item }) : sejenis;
  return {
    kategori: pilihan(master, 'kategori'),
    jenis: pilihan(sekategori, 'jenis'),
    item: items,
    tindakan: rapi(jenisPkr) ? pilihan(setindakan, 'tindakan') : [],
    jenisPunyaItem,
  };
}

export function ubahKategoriBaris(baris: BarisPekerjaanWo, kategori: string): BarisPekerjaanWo {
  return { ...baris, kategoriPkr: kategori, jenisPkr: '', item: '', tindakan: '', satuan: '' };
}

/** The unit and the only action that follow from the catalogue's rows. */
function turunan(cocok: Katalog): { satuan: string; tindakan: string } {
  const tindakan = pilihan(cocok, 'tindakan');
  return { satuan: rapi(cocok[0]?.satuan), tindakan: tindakan.length === 1 ? tindakan[0]! : '' };
}

export function ubahJenisBaris(master: Katalog, baris: BarisPekerjaanWo, jenis: string): BarisPekerjaanWo {
  const cocok = saring(master, { kategori: baris.kategoriPkr, jenis });
  const punyaItem = pilihan(cocok, 'item').length > 0;
  return { ...baris, jenisPkr: jenis, item: '', ...(punyaItem ? { satuan: '', tindakan: '' } : turunan(cocok)) };
}

export function ubahItemBaris(master: Katalog, baris: BarisPekerjaanWo, item: string): BarisPekerjaanWo {
  const { satuan, tindakan } = turunan(saring(master, { kategori: baris.kategoriPkr, jenis: baris.jenisPkr, item }));
  return { ...baris, item, satuan: satuan || baris.satuan, tindakan };
}

/** The row after a pick in the search. Its action is always chosen by hand. */
export function isiBarisDariCari(baris: BarisPekerjaanWo, entry: PekerjaanEntry): BarisPekerjaanWo {
  const { kategori, jenis, item, satuan } = entry;
  return { ...baris, kategoriPkr: kategori, jenisPkr: jenis, item, tindakan: '', satuan: rapi(satuan) || baris.satuan };
}

const kosong = ({ kategoriPkr, jenisPkr }: BarisPekerjaanWo) => !rapi(kategoriPkr) && !rapi(jenisPkr);
/** NaN for a text that is no number. A comma marks the decimals. */
const jumlahDari = (teks: string) => Number(rapi(teks).replace(',', '.'));

export function pekerjaanDariBaris(daftar: readonly BarisPekerjaanWo[]): PekerjaanWo[] {
  return daftar
    .filter((baris) => !kosong(baris))
    .map((baris) => {
      const jumlah = rapi(baris.jumlah) ? jumlahDari(baris.jumlah) : NaN;
      return {
        kategoriPkr: rapi(baris.kategoriPkr) || null,
        jenisPkr: rapi(baris.jenisPkr) || null,
        item: rapi(baris.item) || null,
        tindakan: rapi(baris.tindakan) || null,
        jumlah: Number.isFinite(jumlah) ? jumlah : null,
        satuan: rapi(baris.satuan) || null,
      };
    });
}

/** The first thing that a row lacks, as a message, or null. Rows are counted from 1, blank ones too. */
export function alasanBarisBelum(daftar: readonly BarisPekerjaanWo[], master: Katalog): string | null {
  for (const [index, baris] of daftar.entries()) {
    const nomor = index + 1;
    if (kosong(baris)) continue;
    if (!rapi(baris.jenisPkr)) return `pekerjaan #${nomor} belum memilih jenis`;
    if (!rapi(baris.item) && opsiBarisPekerjaan(master, baris).jenisPunyaItem) {
      return `pekerjaan #${nomor} belum memilih item`;
    }
    const jumlah = jumlahDari(baris.jumlah);
    if (!(Number.isFinite(jumlah) && jumlah >= 0)) return `jumlah pekerjaan #${nomor} bukan angka yang sah`;
    const arti = duaArti(baris.jumlah);
    if (arti) return `jumlah pekerjaan #${nomor} harus ditulis ${arti}`;
  }
  return null;
}

/** A job of the catalogue, with all actions that it has there. */
export interface EntriPekerjaanWo {
  kunci: string;
  kategori: string;
  jenis: string;
  item: string;
  judul: string;
  satuan: string | null;
  tindakan: string[];
}

const kunciDari = (...bagian: (string | null | undefined)[]) =>
  bagian.map((satu) => (satu ?? '').toUpperCase()).join('|');

/** @public The app itself doesn't call it. */
export function entriPekerjaanWo(master: Katalog): EntriPekerjaanWo[] {
  const entri = new Map<string, EntriPekerjaanWo>();
  for (const baris of master) {
    const [kategori, jenis, item] = [rapatkan(baris.kategori), rapatkan(baris.jenis), rapatkan(baris.item)];
    if (!kategori || !(jenis || item)) continue;
    const kunci = kunciDari(kategori, jenis, item);
    const satu = entri.get(kunci) ?? { kunci, kategori, jenis, item, judul: item || jenis, satuan: null, tindakan: [] };
    entri.set(kunci, satu);
    satu.satuan ??= rapatkan(baris.satuan) || null;
    const tindakan = rapatkan(baris.tindakan);
    if (tindakan && !satu.tindakan.includes(tindakan)) satu.tindakan.push(tindakan);
  }
  return [...entri.values()].sort((a, b) => a.kategori.localeCompare(b.kategori) || a.judul.localeCompare(b.judul));
}

/** @public The app itself doesn't call it. */
export function pekerjaanDariEntri({ kategori, jenis, item, tindakan, satuan }: EntriPekerjaanWo): PekerjaanWo {
  return {
    kategoriPkr: kategori || null,
    jenisPkr: jenis || null,
    item: item || null,
    tindakan: tindakan.length === 1 ? tindakan[0]! : null,
    jumlah: null,
    satuan,
  };
}

/** @public The app itself doesn't call it. */
export const kunciPekerjaanDiminta = ({ kategoriPkr, jenisPkr, item }: PekerjaanWo): string =>
  kunciDari(kategoriPkr, jenisPkr, item);

/** @public The app itself doesn't call it. */
export function labelPekerjaanDiminta({ kategoriPkr, jenisPkr, item, tindakan }: PekerjaanWo) {
  return {
    judul: item || jenisPkr || kategoriPkr || '—',
    sub: gabungTeks(' · ', [kategoriPkr, item && jenisPkr, tindakan]),
  };
}
