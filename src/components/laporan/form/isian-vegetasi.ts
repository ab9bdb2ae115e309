import * as v from 'valibot';

import { SUMBER_KOORDINAT, TITIK_KOSONG, type Titik } from '@/components/form/titik/aturan';
import { derajatDariTeks } from '@/components/lokasi/isian-koordinat';
import type { DraftTable } from '@/shared/form/draft-data';
import { newPhotoAt, type WithPhotos } from '@/shared/form/photos';

import { WILAYAH_KOSONG, type Wilayah } from './wilayah';

/** The values that the forms of all reports on trees have. */
export interface IsianVegetasi extends Wilayah, Titik, WithPhotos {
  tanggal: string;
  statusPadam: string;
  jenisPohon: string;
  jumlah: number;
  kondisi: string[];
  catatan: string;
}

/** The photo that decides the point. */
export const fotoSebelum = (isian: WithPhotos) => newPhotoAt(isian, 'sebelum');

export function vegetasiBaru(hariIni: string): IsianVegetasi {
  return {
    ...WILAYAH_KOSONG,
    ...TITIK_KOSONG,
    tanggal: hariIni,
    statusPadam: 'TANPA PADAM',
    jenisPohon: '',
    jumlah: 1,
    kondisi: [],
    catatan: '',
    photos: {},
  };
}

type KolomTeks = keyof Wilayah | 'tanggal' | 'statusPadam' | 'jenisPohon' | 'catatan';
type Tersimpan = { [Kolom in KolomTeks]?: string | null } & {
  [Kolom in 'latitude' | 'longitude' | 'jumlah']?: number | null;
} & { kondisiPekerjaan: string[] };

/** The stored photos are not among the values: a slot shows its own for as long as it has no new one. */
export function vegetasiDariLaporan(laporan: Tersimpan, hariIni: string): IsianVegetasi {
  const baru = vegetasiBaru(hariIni);
  return {
    up3: laporan.up3 ?? '',
    ulp: laporan.ulp ?? '',
    subUlp: laporan.subUlp ?? '',
    penyulang: laporan.penyulang ?? '',
    zona: laporan.zona ?? '',
    segmen: laporan.segmen ?? '',
    latitude: String(laporan.latitude ?? ''),
    longitude: String(laporan.longitude ?? ''),
    koordinatSource: null,
    ocrStatus: null,
    ocrTerakhir: null,
    tanggal: laporan.tanggal ?? baru.tanggal,
    statusPadam: laporan.statusPadam ?? baru.statusPadam,
    jenisPohon: laporan.jenisPohon ?? '',
    jumlah: laporan.jumlah && laporan.jumlah > 0 ? laporan.jumlah : 1,
    kondisi: laporan.kondisiPekerjaan,
    catatan: laporan.catatan ?? '',
    photos: {},
  };
}

/** What their drafts have in common. Lists and the work queue read a draft by these names too. */
export const DRAF_VEGETASI = {
  ...v.entriesFromList(['tanggal', 'statusPadam', 'up3', 'ulp', 'subUlp', 'penyulang', 'zona', 'segmen'], v.string()),
  ...v.entriesFromList(['latitude', 'longitude', 'jenisPohon', 'catatan'], v.string()),
  koordinatSource: v.picklist(SUMBER_KOORDINAT),
  ocrStatus: 'left out',
  ocrTerakhir: 'left out',
  kondisi: v.array(v.string()),
} satisfies Omit<DraftTable<IsianVegetasi>, 'jumlah' | 'photos'>;

/** The values under the names of the reports' schemas. An empty coordinate must fail the check, and not pass as 0. */
export const untukSkema = (isian: IsianVegetasi) => ({
  ...isian,
  subUlp: isian.subUlp.trim(),
  jumlahPohon: isian.jumlah,
  kondisiPekerjaan: isian.kondisi,
  keterangan: isian.catatan,
  latitude: derajatDariTeks(isian.latitude) ?? NaN,
  longitude: derajatDariTeks(isian.longitude) ?? NaN,
});

const TITIK = ['latitude', 'longitude'];

/**
 * An edit is held back only for what it would break itself: an old report with gaps can still be corrected. Half a point is
 * none, so a change of one coordinate asks for both.
 */
export function periksaYangDiubah(skema: v.GenericSchema, isian: IsianVegetasi, awal: IsianVegetasi): string | null {
  const [baru, lama]: Record<string, unknown>[] = [untukSkema(isian), untukSkema(awal)];
  const beda = (kolom: string) => String(baru![kolom]) !== String(lama![kolom]);
  const diubah = (kolom: string) => (TITIK.includes(kolom) ? TITIK.some(beda) : beda(kolom));
  const masalah = v.safeParse(skema, baru).issues?.find((satu) => diubah(v.getDotPath(satu) ?? ''));
  return masalah?.message ?? null;
}
