import { v7 as uuidv7 } from 'uuid';

import type { DraftTable } from '@/shared/form/draft-data';
import type { BarisMaterial, PekerjaanEntry } from '@/shared/master/aturan';
import { bacaTautanMaster, fieldMasterPayload, type TautanMaster } from '@/shared/master/material';
import { bacaJumlah, duaArti, isJumlahValid } from '@/shared/util/angka';
import { isPlainObject, type PlainObject } from '@/shared/util/json';

/** What work items and materials share while they are in a form. */
export interface BarisIsian {
  /** Tells the rows apart. It is neither kept in a draft nor sent. */
  key: string;
  /** Shown as a summary instead of its editor. */
  terlipat: boolean;
  item: string;
  /** As typed. */
  jumlah: string;
  satuan: string;
}

export interface ItemPekerjaanIsian extends BarisIsian {
  kategoriPkr: string;
  jenisPkr: string;
  tindakan: string;
}

export interface MaterialIsian extends BarisIsian, TautanMaster {
  kategori: string;
}

export interface DenganPekerjaan {
  items: readonly ItemPekerjaanIsian[];
}

export interface DenganMaterial {
  materials: readonly MaterialIsian[];
}

/**
 * With a comma, nobody is asked what a stored 1.125 stands for. Any other number keeps its point: an edit that an earlier version of
 * the app has kept only goes on while its record opens with the same texts.
 */
const teksAngka = (angka: string) => (duaArti(angka) ? angka.replace('.', ',') : angka);

/** A record has its amounts as numbers, a draft as they were typed. */
const teks = (nilai: unknown) =>
  typeof nilai === 'string' ? nilai : Number.isFinite(nilai) ? teksAngka(String(nilai)) : '';

function barisBaru({ item, jumlah, satuan }: PlainObject): BarisIsian {
  return { key: uuidv7(), terlipat: false, item: teks(item), jumlah: teks(jumlah), satuan: teks(satuan) };
}

export function pekerjaanBaru(isi: PlainObject = {}): ItemPekerjaanIsian {
  const { kategoriPkr, jenisPkr, tindakan } = isi;
  return { ...barisBaru(isi), kategoriPkr: teks(kategoriPkr), jenisPkr: teks(jenisPkr), tindakan: teks(tindakan) };
}

export function materialBaru(isi: PlainObject = {}): MaterialIsian {
  return { ...barisBaru(isi), kategori: teks(isi.kategori), ...bacaTautanMaster(isi) };
}

/** The fields of a row that follow from a catalogue entry. The action stays empty when the entry has several. */
export function isiDariEntri({ kategori, jenis, item, tindakan }: PekerjaanEntry) {
  return { kategoriPkr: kategori, jenisPkr: jenis, item, tindakan: tindakan.length === 1 ? tindakan[0]! : '' };
}

const objekDalam = (daftar: unknown) => (Array.isArray(daftar) ? daftar.filter(isPlainObject) : []);

/** Reads the rows of a stored report, a draft or a work order. They start folded. */
export function pekerjaanDari(daftar: unknown): ItemPekerjaanIsian[] {
  return objekDalam(daftar).map((isi) => ({ ...pekerjaanBaru(isi), terlipat: true }));
}

export function materialDari(daftar: unknown, { terlipat = true } = {}): MaterialIsian[] {
  return objekDalam(daftar).map((isi) => ({ ...materialBaru(isi), terlipat }));
}

function barisKeDraf<Baris extends BarisIsian>(daftar: readonly Baris[]) {
  return daftar.map(({ key: _key, terlipat: _terlipat, ...isi }) => isi);
}

/** How a draft keeps both lists. */
export const DRAF_RINCIAN = {
  items: { write: (items) => ({ items: barisKeDraf(items) }), read: ({ items }) => pekerjaanDari(items) },
  materials: {
    write: (materials) => ({ materials: barisKeDraf(materials) }),
    read: ({ materials }) => materialDari(materials),
  },
} satisfies DraftTable<DenganPekerjaan & DenganMaterial>;

const adaYangTerisi = (...isi: string[]) => isi.some((satu) => satu.trim() !== '');

/** Whether a row has its category and its item. Only then does its editor ask for the amount. */
export const pekerjaanSiap = ({ kategoriPkr, item }: ItemPekerjaanIsian) => !!(kategoriPkr.trim() && item.trim());
export const materialSiap = ({ kategori, item }: MaterialIsian) => !!(kategori.trim() && item.trim());

/** The first row that has something, but no item: a finding has begun it, or its category was changed afterwards. */
const posisiTanpaItem = <Baris extends BarisIsian>(daftar: readonly Baris[], terisi: (baris: Baris) => boolean) =>
  daftar.findIndex((baris) => baris.item.trim() === '' && terisi(baris));

const pekerjaanTerisi = ({ item, jenisPkr, tindakan, jumlah }: ItemPekerjaanIsian) =>
  adaYangTerisi(item, jenisPkr, tindakan, jumlah);
const materialTerisi = ({ item, kategori, jumlah }: MaterialIsian) => adaYangTerisi(item, kategori, jumlah);

/** Asks what an amount such as "1.500" stands for. */
function alasanDuaArti(nama: string, daftar: readonly BarisIsian[]): string | null {
  const ke = daftar.findIndex(({ jumlah }) => duaArti(jumlah));
  return ke < 0 ? null : `${nama} #${ke + 1}: tulis jumlahnya ${duaArti(daftar[ke]!.jumlah)}`;
}

/**
 * The message for the form's check, or null. A row with nothing but a category doesn't count. One without its item shows no
 * field for the amount, so it is asked for the item first.
 */
export function periksaPekerjaan(items: readonly ItemPekerjaanIsian[]): string | null {
  const terisi = items.filter(pekerjaanTerisi);
  if (terisi.length === 0) return 'Minimal 1 item pekerjaan wajib diisi';
  const ke = posisiTanpaItem(items, pekerjaanTerisi);
  if (ke >= 0) return `Item #${ke + 1}: cari atau pilih item pekerjaannya`;
  if (!terisi.every(({ jumlah }) => isJumlahValid(jumlah))) return 'Jumlah tiap item pekerjaan wajib diisi';
  return alasanDuaArti('Item', items);
}

export function periksaMaterial(materials: readonly MaterialIsian[]): string | null {
  const ke = posisiTanpaItem(materials, materialTerisi);
  if (ke >= 0) return `Material #${ke + 1}: cari atau pilih materialnya`;
  const kurang = materials.some((baris) => materialTerisi(baris) && !isJumlahValid(baris.jumlah));
  return kurang ? 'Jumlah tiap material wajib diisi' : alasanDuaArti('Material', materials);
}

const atauNull = (isi: string) => isi.trim() || null;
const bernama = ({ item }: BarisIsian) => item.trim() !== '';

const kolomKirim = ({ item, jumlah, satuan }: BarisIsian) => ({
  item: item.trim(),
  jumlah: bacaJumlah(jumlah),
  satuan: atauNull(satuan),
});

export function pekerjaanUntukKirim(items: readonly ItemPekerjaanIsian[]) {
  return items.filter(bernama).map((baris, ke) => ({
    urutan: ke + 1,
    kategoriPkr: atauNull(baris.kategoriPkr),
    jenisPkr: atauNull(baris.jenisPkr),
    tindakan: atauNull(baris.tindakan),
    ...kolomKirim(baris),
  }));
}

export function materialUntukKirim(materials: readonly MaterialIsian[], master: readonly BarisMaterial[]) {
  return materials.filter(bernama).map((baris, ke) => ({
    urutan: ke + 1,
    kategori: atauNull(baris.kategori),
    ...kolomKirim(baris),
    ...fieldMasterPayload(baris, master),
  }));
}

/** Both lists as a payload has them. `master` links the materials that have no id yet. */
export function rincianUntukKirim(
  { items, materials }: DenganPekerjaan & DenganMaterial,
  master: readonly BarisMaterial[],
) {
  return { items: pekerjaanUntukKirim(items), material: materialUntukKirim(materials, master) };
}
