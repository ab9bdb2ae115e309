import { lepasDariFoto, type AturanTitik } from '@/components/form/titik/aturan';
import { EKSEKUTOR_KOSONG, periksaEksekutor, type IsianEksekutor } from '@/components/laporan/form/eksekutor';
import { periksaCatatan, TAK_DITUNGGU, wajib, wajibFoto } from '@/components/laporan/form/periksa';
import {
  pekerjaanDari,
  periksaMaterial,
  periksaPekerjaan,
  type DenganMaterial,
  type DenganPekerjaan,
} from '@/components/laporan/form/rincian/baris';
import { periksaGardu, titikGardu, type IsianGardu } from '@/features/gardu/form/isian';
import type { WorkOrder } from '@/features/work-order/rekaman';
import { pekerjaanDiminta } from '@/features/work-order/tautan';
import { allPhotos, photosAt, type WithPhotos } from '@/shared/form/photos';

import { periksaEviden, type DenganEviden } from './eviden';

/** The values of a substation maintenance report's form, new or edited. */
export interface IsianPemeliharaan extends IsianGardu, IsianEksekutor, DenganPekerjaan, DenganMaterial, DenganEviden {
  tanggal: string;
  /** The report's `keterangan`. */
  catatan: string;
}

export function isianBaru(hariIni: string, gardu: IsianGardu): IsianPemeliharaan {
  return {
    ...gardu,
    ...EKSEKUTOR_KOSONG,
    tanggal: hariIni,
    catatan: '',
    items: [],
    materials: [],
    eviden: [],
    photos: {},
  };
}

/** The jobs that a work order asks for. It may be read late, and never replaces rows that the officer has added. */
export function itemFormDariPekerjaan({ pekerjaan }: WorkOrder, { items }: DenganPekerjaan): Partial<DenganPekerjaan> {
  return items.length > 0 ? {} : { items: pekerjaanDari(pekerjaanDiminta(pekerjaan)) };
}

export const TEMPAT_FOTO = ['sebelum', 'sesudah'] as const;

export const fotoSebelum = (isian: WithPhotos) => photosAt(isian, 'sebelum')[0];

/** As in the other substation reports, except that a point which was read from a photo is removed with that photo. */
export const titikPemeliharaan: AturanTitik<IsianGardu> = (acara, isian, posisi) =>
  acara.jenis === 'dihapus' ? lepasDariFoto(isian, posisi) : titikGardu(acara, isian, posisi);

/** Whether leaving a new report asks first. Substation, date and executor are chosen again in a moment. */
export function adaIsian(isian: IsianPemeliharaan): boolean {
  const { catatan, items, materials, eviden } = isian;
  return catatan.trim() !== '' || [items, materials, eviden, allPhotos(isian)].some((daftar) => daftar.length > 0);
}

/**
 * The message of the first rule that fails, or null. `pembuat` is the role of who makes a new report; an edit has none. An
 * old report without a point may stay so: the form doesn't show it, so nobody could set it there.
 */
export function periksaIsian(
  isian: IsianPemeliharaan,
  pembuat: string | undefined,
  ditunggu = TAK_DITUNGGU,
): string | null {
  return (
    wajib(isian.tanggal, 'Tanggal wajib diisi') ??
    periksaEksekutor(pembuat, isian) ??
    periksaGardu(isian) ??
    wajib(isian.up3, 'UP3 wajib diisi (auto dari aset)') ??
    wajib(isian.ulp, 'ULP wajib diisi (auto dari aset)') ??
    wajib(isian.kodeGardu, 'Kode Gardu wajib diisi') ??
    (pembuat === undefined ? null : wajib(isian.latitude && isian.longitude, 'Koordinat wajib diisi')) ??
    periksaPekerjaan(isian.items) ??
    periksaMaterial(isian.materials) ??
    wajibFoto(isian, ...TEMPAT_FOTO.filter((tempat) => !ditunggu.has(tempat))) ??
    periksaEviden(isian) ??
    periksaCatatan(isian.catatan)
  );
}
