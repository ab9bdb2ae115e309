import {
  lepasDariFoto,
  TITIK_KOSONG,
  titikIkutFoto,
  type AturanTitik,
  type Titik,
} from '@/components/form/titik/aturan';
import { EKSEKUTOR_KOSONG, periksaEksekutor, type IsianEksekutor } from '@/components/laporan/form/eksekutor';
import { periksaCatatan, wajib, wajibFoto } from '@/components/laporan/form/periksa';
import {
  pekerjaanBaru,
  periksaMaterial,
  periksaPekerjaan,
  type DenganMaterial,
  type DenganPekerjaan,
} from '@/components/laporan/form/rincian/baris';
import { WILAYAH_KOSONG, type Wilayah } from '@/components/laporan/form/wilayah';
import { derajatDariTeks, titikDiBumi } from '@/components/lokasi/isian-koordinat';
import type { TemuanRecord } from '@/features/temuan/rekaman';
import { tempatDariTemuan } from '@/features/temuan/untuk-laporan';
import { photosAt, type WithPhotos } from '@/shared/form/photos';

/** The values of a line maintenance report's form, new or edited. */
export interface IsianJtmr extends Wilayah, Titik, WithPhotos, IsianEksekutor, DenganPekerjaan, DenganMaterial {
  /** The finding that the report resolves. */
  temuanId: string | null;
  tanggal: string;
  /** The report's `keterangan`. */
  catatan: string;
}

/** A report on a finding starts with one open work item, which the finding fills in. */
export function isianBaru(hariIni: string, temuanId: string | null = null): IsianJtmr {
  return {
    ...WILAYAH_KOSONG,
    ...TITIK_KOSONG,
    ...EKSEKUTOR_KOSONG,
    temuanId,
    tanggal: hariIni,
    catatan: '',
    items: temuanId ? [pekerjaanBaru()] : [],
    materials: [],
    photos: {},
  };
}

/** The finding may be read late. An item that the officer has chosen by then keeps its own category. */
export function isianDariTemuan(temuan: TemuanRecord, isian: IsianJtmr): Partial<IsianJtmr> {
  const { kategori, jenis } = temuan.items?.[0] ?? {};
  const items = isian.items.map((baris, ke) =>
    ke === 0 && baris.item === ''
      ? { ...baris, kategoriPkr: kategori || baris.kategoriPkr, jenisPkr: jenis || baris.jenisPkr }
      : baris,
  );
  return { ...tempatDariTemuan(temuan, isian), items };
}

/** The photo that decides the point. */
export const fotoUtama = (isian: WithPhotos) => photosAt(isian, 'sebelum')[0];

/**
 * The usual rule, except that a stamp which can't be read leaves a point that was set. So the phone's position never takes the
 * place of a photo's: it would stay with the next photo, which may be from anywhere.
 */
export const titikJtmr: AturanTitik = (acara, isian, posisi) => {
  if (acara.jenis === 'dihapus') return lepasDariFoto(isian, null);
  const biasa = titikIkutFoto(acara, isian, posisi);
  if (acara.jenis === 'tak-terbaca') return { ...lepasDariFoto(isian, null), ocrStatus: biasa?.ocrStatus };
  if (acara.jenis !== 'exif') return biasa;
  return { ...biasa, ocrStatus: { state: 'success', message: 'Koordinat dari EXIF foto utama' } };
};

export interface Keadaan {
  /** An edit is not held back for the gaps of an old report. */
  baru: boolean;
  /** The area and the point are a finding's. The officer can't fill in what it lacks, so that is not asked for. */
  dariTemuan: boolean;
  role: string | undefined;
}

function periksaTitik({ latitude, longitude }: Titik, { baru, dariTemuan }: Keadaan): string | null {
  if (dariTemuan) return null;
  if (`${latitude}${longitude}`.trim() === '') return baru ? 'Koordinat wajib diisi' : null;
  return titikDiBumi(derajatDariTeks(latitude), derajatDariTeks(longitude)) ? null : 'Koordinat tidak valid';
}

/**
 * The server refuses a report without its units, also one on a finding. The officer can't choose them while the form is
 * locked, so the message points to a draft, which opens without that lock.
 */
function periksaUnit({ up3, ulp }: Wilayah, { dariTemuan }: Keadaan): string | null {
  const pesan = wajib(up3, 'UP3 wajib diisi') ?? wajib(ulp, 'ULP wajib diisi');
  return pesan && dariTemuan
    ? 'Wilayah temuan belum termuat. Tunggu sinyal, atau simpan draft lalu isi dari sana.'
    : pesan;
}

/** The message of the first rule that fails, from the top of the form to its end, or null. */
export function periksaIsian(isian: IsianJtmr, keadaan: Keadaan): string | null {
  const { baru, role } = keadaan;
  return (
    wajib(isian.tanggal, 'Tanggal wajib diisi') ??
    (baru ? (periksaEksekutor(role, isian) ?? wajibFoto(isian, 'sebelum')) : null) ??
    periksaTitik(isian, keadaan) ??
    periksaUnit(isian, keadaan) ??
    periksaPekerjaan(isian.items) ??
    periksaMaterial(isian.materials) ??
    periksaCatatan(isian.catatan)
  );
}
