import * as v from 'valibot';

import { angkaKoordinat, TITIK_KOSONG, type Titik } from '@/components/form/titik/aturan';
import { WILAYAH_KOSONG, type Wilayah } from '@/components/laporan/form/wilayah';
import { derajatDariTeks } from '@/components/lokasi/isian-koordinat';
import type { TemuanRecord } from '@/features/temuan/temuan';
import { tempatDariTemuan } from '@/features/temuan/untuk-laporan';
import { newPhotoAt, type WithPhotos } from '@/shared/form/photos';
import { eksekusiP0CreateSchema, eksekusiRowCreateSchema } from '@/shared/schemas/eksekusi';

import type { Eksekusi } from '../data';
import type { VarianEksekusi } from '../varian';

/** The values of a ROW or P0 report's form, new or edited. */
export interface IsianEksekusi extends Wilayah, Titik, WithPhotos {
  /** The finding that the report answers. */
  temuanId: string | null;
  tanggal: string;
  statusPadam: string;
  eksekusi: string;
  jenisPohon: string;
  jumlah: number;
  kondisi: string[];
  catatan: string;
}

/** The places of its photos. The first one decides the point. */
export const TEMPAT_FOTO = ['sebelum', 'sesudah'] as const;
export const fotoSebelum = (isian: WithPhotos) => newPhotoAt(isian, 'sebelum');

export function isianBaru(hariIni: string, temuanId: string | null = null): IsianEksekusi {
  return {
    ...WILAYAH_KOSONG,
    ...TITIK_KOSONG,
    temuanId,
    tanggal: hariIni,
    statusPadam: 'TANPA PADAM',
    eksekusi: 'PANGKAS',
    jenisPohon: '',
    jumlah: 1,
    kondisi: [],
    catatan: '',
    photos: {},
  };
}

export function isianDariTemuan(temuan: TemuanRecord, isian: IsianEksekusi): Partial<IsianEksekusi> {
  return { ...tempatDariTemuan(temuan, isian), jenisPohon: temuan.items?.[0]?.jenis || isian.jenisPohon };
}

/** The stored photos are not among the values: a slot shows its own for as long as it has no new one. */
export function isianDariLaporan(laporan: Eksekusi, hariIni: string): IsianEksekusi {
  const baru = isianBaru(hariIni, laporan.temuanId);
  return {
    ...baru,
    tanggal: laporan.tanggal ?? baru.tanggal,
    statusPadam: laporan.statusPadam ?? baru.statusPadam,
    up3: laporan.up3 ?? '',
    ulp: laporan.ulp ?? '',
    subUlp: laporan.subUlp ?? '',
    penyulang: laporan.penyulang ?? '',
    zona: laporan.zona ?? '',
    segmen: laporan.segmen ?? '',
    latitude: String(laporan.latitude ?? ''),
    longitude: String(laporan.longitude ?? ''),
    koordinatSource: null,
    eksekusi: laporan.eksekusi ?? baru.eksekusi,
    jenisPohon: laporan.jenisPohon ?? '',
    jumlah: laporan.jumlah && laporan.jumlah > 0 ? laporan.jumlah : 1,
    kondisi: laporan.kondisiPekerjaan,
    catatan: laporan.catatan ?? '',
  };
}

/** An empty coordinate must fail the check, and not pass as 0. */
const untukSkema = (isian: IsianEksekusi) => ({
  ...isian,
  subUlp: isian.subUlp.trim(),
  kondisiPekerjaan: isian.kondisi,
  latitude: derajatDariTeks(isian.latitude) ?? NaN,
  longitude: derajatDariTeks(isian.longitude) ?? NaN,
});

/** The message of the first field that isn't right, or null. */
export function periksaKolom({ denganSubUlp }: VarianEksekusi, isian: IsianEksekusi): string | null {
  const { issues } = v.safeParse(denganSubUlp ? eksekusiP0CreateSchema : eksekusiRowCreateSchema, untukSkema(isian));
  return issues ? issues[0].message || 'Input tidak valid' : null;
}

export function periksaBaru(varian: VarianEksekusi, isian: IsianEksekusi): string | null {
  const kosong = TEMPAT_FOTO.find((tempat) => !newPhotoAt(isian, tempat));
  return periksaKolom(varian, isian) ?? (kosong ? `Foto ${kosong} wajib diisi` : null);
}

/**
 * An edit is held back only for what it would break itself: an old report with gaps can still be corrected. A coordinate
 * that is emptied isn't sent, so the stored one stays.
 */
export function periksaEdit(isian: IsianEksekusi, awal: IsianEksekusi): string | null {
  const nilai = (dari: IsianEksekusi): Record<string, unknown> => ({
    ...untukSkema(dari),
    latitude: angkaKoordinat(dari.latitude) ?? 0,
    longitude: angkaKoordinat(dari.longitude) ?? 0,
  });
  const [baru, lama] = [nilai(isian), nilai(awal)];
  const diubah = (kolom: string | null) => kolom !== null && String(baru[kolom]) !== String(lama[kolom]);
  return (
    v.safeParse(eksekusiRowCreateSchema, baru).issues?.find((masalah) => diubah(v.getDotPath(masalah)))?.message ?? null
  );
}
