import { TITIK_KOSONG, type Titik } from '@/components/form/titik/aturan';

import type { AsetTiang, KategoriTiang } from '../rekaman';

/** The entries of the form, all as typed. */
export interface IsianTiang extends Titik {
  nomorTiang: string;
  jenis: string;
  ukuranTiang: string;
  jumlahSirkuit: string;
  jumlahTiang: string;
  ssotNumberEam: string;
  assetNumberEam: string;
  keterangan: string;
  /** Only a new pole has a choice of these two. */
  kategori: KategoriTiang;
  ulpKey: string;
}

export type ModeTiang = 'tambah' | 'ubah';

export const ISIAN_KOSONG: IsianTiang = {
  ...TITIK_KOSONG,
  nomorTiang: '',
  jenis: '',
  ukuranTiang: '',
  jumlahSirkuit: '',
  jumlahTiang: '1',
  ssotNumberEam: '',
  assetNumberEam: '',
  keterangan: '',
  kategori: 'JTM',
  ulpKey: '',
};

/** The form of a new pole. */
export interface IsianTambah extends IsianTiang {
  /** What it has sent without an answer. Any of it may be stored. */
  takTerjawab: readonly IsianTiang[];
  /** The ids of the poles that this phone had made before. None of them is this one. */
  buatanLain: readonly string[];
}

export const TAMBAH_KOSONG: IsianTambah = { ...ISIAN_KOSONG, takTerjawab: [], buatanLain: [] };

const teksAngka = (nilai: number | null, kosong = '') => (nilai === null ? kosong : String(nilai));

export function isianDariTiang(tiang: AsetTiang): IsianTiang {
  return {
    latitude: teksAngka(tiang.latitude),
    longitude: teksAngka(tiang.longitude),
    koordinatSource: null,
    ocrStatus: null,
    ocrTerakhir: null,
    nomorTiang: tiang.nomorTiang,
    jenis: tiang.jenis ?? '',
    ukuranTiang: tiang.ukuranTiang ?? '',
    jumlahSirkuit: teksAngka(tiang.jumlahSirkuit),
    jumlahTiang: teksAngka(tiang.jumlahTiang, '1'),
    ssotNumberEam: tiang.ssotNumberEam ?? '',
    assetNumberEam: tiang.assetNumberEam ?? '',
    keterangan: tiang.keterangan ?? '',
    kategori: ISIAN_KOSONG.kategori,
    ulpKey: '',
  };
}

/** The number as it is painted on the pole, with five digits. Null for an entry that is no number. */
export function bakukanNomor(isian: string): string | null {
  const nomor = isian.trim();
  return /^[0-9]{1,5}$/.test(nomor) ? nomor.padStart(5, '0') : null;
}

function angkaUtuh(isian: string): number | null {
  const nilai = Number(isian);
  return isian.trim() !== '' && Number.isFinite(nilai) ? nilai : null;
}

const derajat = (isian: string) => angkaUtuh(isian.replace(',', '.'));
export const titikIsian = ({ latitude, longitude }: IsianTiang) => ({
  latitude: derajat(latitude),
  longitude: derajat(longitude),
});
const teksAtauKosong = (isian: string | null) => isian?.trim() || null;
/** An entry that isn't blank has been checked to be a number. */
const sirkuit = ({ jumlahSirkuit }: IsianTiang) => angkaUtuh(jumlahSirkuit);
const batang = ({ jumlahTiang }: IsianTiang) => (jumlahTiang.trim() === '' ? 1 : Number(jumlahTiang));

/** The message of the first rule that fails, or null. */
export function periksaIsianTiang(isian: IsianTiang, mode: ModeTiang): string | null {
  if ((mode === 'ubah' || isian.nomorTiang.trim() !== '') && bakukanNomor(isian.nomorTiang) === null) {
    return 'Nomor tiang harus angka, paling banyak 5 digit (mis. 00001).';
  }
  const { latitude: lat, longitude: lng } = titikIsian(isian);
  if (lat === null || lng === null) return 'Koordinat wajib diisi — pakai GPS atau pilih di peta.';
  if (Math.abs(lat) > 90) return 'Latitude di luar rentang — mungkin tertukar dengan longitude.';
  if (Math.abs(lng) > 180) return 'Longitude di luar rentang.';
  if (lat === 0 && lng === 0) return 'Koordinat 0,0 bukan lokasi tiang.';
  if (isian.jumlahSirkuit.trim() !== '' && ![1, 2, 3, 4].includes(Number(isian.jumlahSirkuit))) {
    return 'Jumlah sirkuit 1 sampai 4, atau dikosongkan.';
  }
  if (!Number.isInteger(batang(isian)) || batang(isian) < 1) return 'Jumlah tiang harus bilangan bulat 1 atau lebih.';
  return null;
}

const BIDANG_TEKS = ['jenis', 'ukuranTiang', 'ssotNumberEam', 'assetNumberEam', 'keterangan'] as const;

/** What is sent for a new pole. A pole without a number gets one from the server. */
export function badanTambah(isian: IsianTiang, unit: { up3Key: string; ulpKey: string }) {
  const teks = Object.fromEntries(BIDANG_TEKS.map((nama) => [nama, teksAtauKosong(isian[nama])]));
  return {
    kategori: isian.kategori,
    up3Key: unit.up3Key,
    ulpKey: unit.ulpKey,
    ...(isian.nomorTiang.trim() !== '' && { nomorTiang: bakukanNomor(isian.nomorTiang) }),
    ...titikIsian(isian),
    ...teks,
    jumlahSirkuit: sirkuit(isian),
    jumlahTiang: batang(isian),
  };
}

export type UbahanTiang = Record<string, string | number | null>;

/**
 * What differs from the pole as it was when the form was filled. A later state of it would make changes of fields that
 * nobody touched, and undo a colleague's.
 */
export function ubahanTiang(asli: AsetTiang, isian: IsianTiang): UbahanTiang {
  const ubahan: UbahanTiang = {};
  const nomor = bakukanNomor(isian.nomorTiang);
  if (nomor !== null && nomor !== asli.nomorTiang) ubahan.nomorTiang = nomor;

  const { latitude, longitude } = titikIsian(isian);
  const pindah = latitude !== asli.latitude || longitude !== asli.longitude;
  if (latitude !== null && longitude !== null && pindah) Object.assign(ubahan, { latitude, longitude });

  for (const nama of BIDANG_TEKS) {
    const baru = teksAtauKosong(isian[nama]);
    if (baru !== teksAtauKosong(asli[nama])) ubahan[nama] = baru;
  }
  if (sirkuit(isian) !== asli.jumlahSirkuit) ubahan.jumlahSirkuit = sirkuit(isian);
  if (batang(isian) !== (asli.jumlahTiang ?? 1)) ubahan.jumlahTiang = batang(isian);
  return ubahan;
}
