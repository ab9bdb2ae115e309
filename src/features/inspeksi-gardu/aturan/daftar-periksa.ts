import {
  alasanUkurBelum,
  tingkatNilai,
  ukurDariNilai,
  type UkurIsian,
} from '@/features/inspeksi-rutin/aturan/nilai-ukur';
import {
  ALAT_TIER2,
  LABEL_ALAT,
  LABEL_FOTO_ALAT,
  type AmbangTier2,
  type PengukuranTier2,
  type UkurKirim,
} from '@/features/inspeksi-rutin/aturan/ukur';
import { fotoUkurTersimpan, nilaiUkur, ukurIsianDari, type TempatFotoUkur } from '@/features/inspeksi-rutin/form/ukur';
import type { TemuanItemIsian } from '@/features/temuan/item';
import { newPhotoAt, photosAt, storedPhoto, type Photos, type WithPhotos } from '@/shared/form/photos';
import type { FotoKirim } from '@/shared/laporan/foto-kirim';
import { itemOtomatisTier } from '@/shared/master/alat-ukur';
import { KOMPONEN_GARDU, type KomponenGardu } from '@/shared/master/komponen';
import { isJumlahValid } from '@/shared/util/angka';

import { ALAT_PER_KOMPONEN, grupFotoAlat, grupFotoKomponen, LABEL_KOMPONEN, type KondisiKomponen } from '../komponen';
import type { ItemInspeksi, LaporanLengkap, Tier } from '../rekaman';

/** One component in the form. Its photos stand with the form's other photos, under the names of their groups. */
export interface DraftKomponen {
  /** Ticked: the substation has this component. */
  ada: boolean;
  /** The officer's mark on tier 1. On tier 2 it follows from the measurements, and this is null. */
  kondisi: 'BAIK' | 'TEMUAN' | null;
  keterangan: string;
  items: readonly TemuanItemIsian[];
  ukur: UkurIsian;
  /** The measurements of the record that is being corrected. */
  ukurTersimpan: readonly PengukuranTier2[] | null;
}

export type DaftarPeriksa = Readonly<Record<KomponenGardu, DraftKomponen>>;

/** The checklist with all that its rules depend on. */
export interface DenganDaftar extends WithPhotos {
  tier: Tier;
  ambang: AmbangTier2;
  daftar: DaftarPeriksa;
}

/** The checklist as it was when its record was loaded. */
export type DaftarAwal = Pick<DenganDaftar, 'daftar' | 'photos'>;

/** A component as it goes to the server. */
export interface KomponenKirim {
  komponen: KomponenGardu;
  kondisi: KondisiKomponen;
  keterangan?: string;
  pengukuran?: UkurKirim[];
}

export type ItemKirim = ItemInspeksi & { komponen: KomponenGardu };

export const tempatFotoUkur = (kode: KomponenGardu): TempatFotoUkur => ({
  THERMOVISION: grupFotoAlat('THERMOVISION', kode),
  PD: grupFotoAlat('PD', kode),
});

let nomorItem = 0;

export function itemDraftDari({ masterTemuanId, kategori, jenis, prioritas, jumlah }: ItemInspeksi): TemuanItemIsian {
  nomorItem += 1;
  return {
    key: `igd-${Date.now().toString(36)}-${nomorItem}`,
    masterTemuanId,
    kategori,
    jenis: jenis ?? '',
    prioritas: prioritas ?? '',
    jumlah: jumlah === null ? '1' : String(jumlah),
  };
}

function draftKomponen(kode: KomponenGardu, laporan: LaporanLengkap | null, tier: Tier): DraftKomponen {
  const hasil = laporan?.komponen?.find(({ komponen }) => komponen === kode);
  const ukurTersimpan = hasil?.pengukuran ?? null;
  const ukur = ukurIsianDari(ukurTersimpan);
  const milik = laporan?.items.filter(({ komponen }) => komponen === kode) ?? [];
  // The server makes an item for each measurement that isn't normal. Those are no input of the officer.
  const items = tier === 2 ? milik.filter(({ kategori }) => !itemOtomatisTier(kategori)) : milik;
  return {
    ada: hasil ? hasil.kondisi !== 'TIDAK_ADA' : laporan === null || laporan.komponen !== null,
    kondisi: tier === 2 || !hasil || hasil.kondisi === 'TIDAK_ADA' ? null : hasil.kondisi,
    keterangan: hasil?.keterangan ?? '',
    items: hasil?.kondisi === 'TEMUAN' ? items.map(itemDraftDari) : [],
    ukur: {
      ...ukur,
      alat: ukur.alat.filter((alat) => ALAT_PER_KOMPONEN[kode].includes(alat)),
      titikUkur: LABEL_KOMPONEN[kode],
    },
    ukurTersimpan,
  };
}

const perKomponen = <Isi>(isi: (kode: KomponenGardu) => Isi) =>
  Object.fromEntries(KOMPONEN_GARDU.map((kode) => [kode, isi(kode)])) as Record<KomponenGardu, Isi>;

function fotoKomponenTersimpan(laporan: LaporanLengkap): Photos {
  return Object.assign(
    {},
    ...(laporan.komponen ?? []).map(({ komponen, fotoUrl, pengukuran }): Photos => {
      const foto = fotoUrl ? [storedPhoto(fotoUrl, 0)] : [];
      return { [grupFotoKomponen(komponen)]: foto, ...fotoUkurTersimpan(pengukuran, tempatFotoUkur(komponen)) };
    }),
  ) as Photos;
}

/** The checklist of a stored record, or without one that of a new inspection: all components ticked, nothing entered. */
export const draftDaftarPeriksa = (laporan: LaporanLengkap | null, tier: Tier): DaftarAwal => ({
  daftar: perKomponen((kode) => draftKomponen(kode, laporan, tier)),
  photos: laporan ? fotoKomponenTersimpan(laporan) : {},
});

const ukurKomponen = (isian: DenganDaftar, kode: KomponenGardu) =>
  nilaiUkur(isian.daftar[kode].ukur, isian, tempatFotoUkur(kode));

/** Null while it can't be said yet. */
export function kondisiKomponenDraft(
  { tier, ambang }: Pick<DenganDaftar, 'tier' | 'ambang'>,
  { ada, kondisi, ukur, ukurTersimpan }: DraftKomponen,
): KondisiKomponen | null {
  if (!ada) return 'TIDAK_ADA';
  if (tier === 1) return kondisi;
  const tingkat = tingkatNilai(ukur, ambang, ukurTersimpan);
  return tingkat && (tingkat.terburuk === 'NORMAL' ? 'BAIK' : 'TEMUAN');
}

function komponenKirimSatu(isian: DenganDaftar, komponen: KomponenGardu): KomponenKirim {
  const draft = isian.daftar[komponen];
  if (!draft.ada) return { komponen, kondisi: 'TIDAK_ADA' };
  const pengukuran = isian.tier === 2 ? ukurDariNilai(draft.ukur, isian.ambang, draft.ukurTersimpan) : null;
  return {
    komponen,
    kondisi: kondisiKomponenDraft(isian, draft) ?? 'BAIK',
    keterangan: draft.keterangan.trim(),
    ...(pengukuran && { pengukuran }),
  };
}

export const komponenKirimDari = (isian: DenganDaftar): KomponenKirim[] =>
  KOMPONEN_GARDU.map((kode) => komponenKirimSatu(isian, kode));

/** A quantity in whole things. Null for a text that is none. */
function jumlahKirim(teks: string): number | null {
  const nilai = Number(teks.trim().replace(',', '.'));
  return Number.isFinite(nilai) && nilai >= 0 ? Math.round(nilai) : null;
}

export const itemKirimDari = (item: TemuanItemIsian, komponen: KomponenGardu): ItemKirim => ({
  masterTemuanId: item.masterTemuanId,
  kategori: item.kategori.trim(),
  jenis: item.jenis.trim() || null,
  prioritas: item.prioritas.trim() || null,
  jumlah: jumlahKirim(item.jumlah),
  komponen,
});

const itemTerisi = ({ items }: DraftKomponen) => items.filter(({ kategori }) => kategori.trim() !== '');

const itemKomponen = ({ daftar }: Pick<DenganDaftar, 'daftar'>, kode: KomponenGardu) =>
  itemTerisi(daftar[kode]).map((item) => itemKirimDari(item, kode));

/** Items of a component that has no finding any more stay in the form, but aren't sent. */
export const itemKirimKomponen = (isian: DenganDaftar): ItemKirim[] =>
  KOMPONEN_GARDU.flatMap((kode) =>
    kondisiKomponenDraft(isian, isian.daftar[kode]) === 'TEMUAN' ? itemKomponen(isian, kode) : [],
  );

export const jumlahTemuanKirim = (komponen: readonly KomponenKirim[]): number =>
  komponen.filter(({ kondisi }) => kondisi === 'TEMUAN').length;

/** The new photos of a component: its own, and those of the instruments. */
const adaFotoBaru = (isian: WithPhotos, kode: KomponenGardu) =>
  [grupFotoKomponen(kode), ...Object.values(tempatFotoUkur(kode))].some((grup) => newPhotoAt(isian, grup));

/** Whether a component would be sent as it was loaded. */
function komponenSama(isian: DenganDaftar, asal: DaftarAwal, kode: KomponenGardu): boolean {
  const kirim = (satu: DenganDaftar) => JSON.stringify([komponenKirimSatu(satu, kode), itemKomponen(satu, kode)]);
  return !adaFotoBaru(isian, kode) && kirim(isian) === kirim({ ...isian, ...asal });
}

/** The components that a correction leaves as they were loaded. */
export const komponenTetap = (isian: DenganDaftar, asal: DaftarAwal): KomponenGardu[] =>
  KOMPONEN_GARDU.filter((kode) => komponenSama(isian, asal, kode));

/** The components whose remark a correction leaves as it was loaded. */
export const keteranganTetap = (isian: DenganDaftar, asal: DaftarAwal): KomponenGardu[] =>
  KOMPONEN_GARDU.filter((kode) => isian.daftar[kode].keterangan.trim() === asal.daftar[kode].keterangan.trim());

/** The components of which a correction leaves all but the remark as it was loaded. */
export const hasilTetap = (isian: DenganDaftar, asal: DaftarAwal): KomponenGardu[] => {
  const daftar = perKomponen((kode) => ({ ...isian.daftar[kode], keterangan: asal.daftar[kode].keterangan }));
  return komponenTetap({ ...isian, daftar }, asal);
};

/** Whether anything was entered at all. */
export const daftarPeriksaDiisi = (isian: DenganDaftar): boolean =>
  KOMPONEN_GARDU.some((kode) => {
    const { kondisi, keterangan, items, ukur } = isian.daftar[kode];
    const teks = keterangan.trim() + ukur.suhuTitik.trim() + ukur.nilaiDb.trim();
    return kondisi !== null || teks !== '' || items.length > 0 || ukur.alat.length > 0 || adaFotoBaru(isian, kode);
  });

export const adaYangDicentang = (daftar: DaftarPeriksa): boolean => Object.values(daftar).some(({ ada }) => ada);

export function komponenBelumDisentuh(isian: Pick<DenganDaftar, 'daftar' | 'photos'>, kode: KomponenGardu): boolean {
  const { ada, kondisi, keterangan, items, ukur } = isian.daftar[kode];
  const kosong = keterangan.trim() === '' && ukur.alat.length === 0 && items.length === 0;
  return ada && kondisi === null && kosong && !newPhotoAt(isian, grupFotoKomponen(kode));
}

/** On tier 1 a ticked component needs a photo, so who may not add one can't tick one that has none. */
export const bolehCentangKomponen = (
  { tier, bolehFoto, adaFotoLama }: { tier: Tier; bolehFoto: boolean; adaFotoLama: boolean },
  { ada }: DraftKomponen,
): boolean => bolehFoto || tier === 2 || ada || adaFotoLama;

/** Substations in a building usually have no fuse cut-outs. */
export const garduBeton = (jenis: string | null | undefined): boolean => jenis?.trim().toUpperCase() === 'BETON';

function alasanAlat(isian: DenganDaftar, kode: KomponenGardu, wajibFoto: boolean): string | null {
  const { ukur, ukurTersimpan } = isian.daftar[kode];
  const alat = ALAT_TIER2.filter((satu) => ALAT_PER_KOMPONEN[kode].includes(satu));
  const label = alat.map((satu) => LABEL_ALAT[satu]);
  if (ukur.alat.length === 0) {
    return alat.length === 1
      ? `centang ${label[0]} lalu isi angkanya`
      : `centang minimal satu alat (${label.join(' atau ')})`;
  }
  return alasanUkurBelum(ukurKomponen(isian, kode), alat, isian.ambang, ukurTersimpan, { wajibFoto });
}

function alasanVisual(isian: DenganDaftar, kode: KomponenGardu, wajibFoto: boolean): string | null {
  const label = LABEL_KOMPONEN[kode];
  if (isian.daftar[kode].kondisi === null) return `${label}: pilih Baik atau Temuan`;
  const foto = photosAt(isian, grupFotoKomponen(kode));
  if (foto.length === 0) {
    return wajibFoto ? `tambahkan foto ${label}` : `${label} tanpa foto — hanya pembuat/Admin yang bisa menambah foto`;
  }
  return foto.some(({ stage }) => stage === 'waiting') ? `foto ${label} sedang distempel` : null;
}

function alasanItem(isian: DenganDaftar, kode: KomponenGardu, asal: DaftarAwal | null): string | null {
  const label = LABEL_KOMPONEN[kode];
  const items = itemTerisi(isian.daftar[kode]);
  if (items.length === 0) {
    const tetap = isian.tier === 2 && asal !== null && komponenSama(isian, asal, kode);
    return tetap ? null : `tambahkan item temuan ${label}`;
  }
  // Older records have items without type or priority. They may stay as they are.
  const lama = new Set(asal && itemKomponen(asal, kode).map((item) => JSON.stringify(item)));
  const kurang = items.some(
    (item) =>
      (item.jenis.trim() === '' || item.prioritas.trim() === '') &&
      !lama.has(JSON.stringify(itemKirimDari(item, kode))),
  );
  if (kurang) return `lengkapi jenis & prioritas item ${label}`;
  return items.every(({ jumlah }) => isJumlahValid(jumlah)) ? null : `jumlah item ${label} wajib lebih dari 0`;
}

interface OpsiPeriksa {
  /** The user may add photos, and so must. */
  bolehFoto: boolean;
  /** As it was loaded, in a correction. */
  asal: DaftarAwal | null;
}

function alasanKomponen(isian: DenganDaftar, kode: KomponenGardu, { bolehFoto, asal }: OpsiPeriksa): string | null {
  const draft = isian.daftar[kode];
  if (!draft.ada) return null;
  if (isian.tier === 1) {
    const alasan = alasanVisual(isian, kode, bolehFoto);
    if (alasan) return alasan;
  } else {
    const alasan = alasanAlat(isian, kode, bolehFoto);
    if (alasan) return `${LABEL_KOMPONEN[kode]}: ${alasan}`;
  }
  return kondisiKomponenDraft(isian, draft) === 'TEMUAN' ? alasanItem(isian, kode, asal) : null;
}

/** What the first component that isn't complete still needs. Null when the checklist can be sent. */
export function alasanDaftarPeriksaBelum(isian: DenganDaftar, opsi: OpsiPeriksa): string | null {
  for (const kode of KOMPONEN_GARDU) {
    const alasan = alasanKomponen(isian, kode, opsi);
    if (alasan) return alasan;
  }
  return null;
}

/** The groups whose new photos a save sends, and what such a photo is called. Unticked components keep theirs in the form. */
export const grupFotoDikirim = ({ tier, daftar }: DenganDaftar) =>
  KOMPONEN_GARDU.filter((kode) => daftar[kode].ada).flatMap((kode): Pick<FotoKirim, 'group' | 'label'>[] => {
    const nama = LABEL_KOMPONEN[kode];
    if (tier === 1) return [{ group: grupFotoKomponen(kode), label: `Foto ${nama}` }];
    return daftar[kode].ukur.alat.map((alat) => ({
      group: grupFotoAlat(alat, kode),
      label: `${LABEL_FOTO_ALAT[alat]} ${nama}`,
    }));
  });

export const adaFotoDikirim = (isian: DenganDaftar): boolean =>
  grupFotoDikirim(isian).some(({ group }) => newPhotoAt(isian, group));
