import * as v from 'valibot';

import { titikDari, TANPA_TITIK, TITIK_KOSONG, type AturanTitik, type Titik } from '@/components/form/titik/aturan';
import { terapkanWilayah, WILAYAH_KOSONG, type Wilayah } from '@/components/laporan/form/wilayah';
import { derajatDariTeks, titikDariIsian, titikDiBumi } from '@/components/lokasi/isian-koordinat';
import type { AsetGardu } from '@/features/gardu/rekaman';
import { nilaiUkur, ukurIsianDari, type TempatFotoUkur } from '@/features/inspeksi-gardu/form/ukur';
import { tingkatNilai, type NilaiUkur, type UkurIsian } from '@/features/inspeksi-rutin/aturan/nilai-ukur';
import { GRUP_FOTO_ALAT, type AmbangTier2, type PengukuranTier2 } from '@/features/inspeksi-rutin/aturan/ukur';
import { photosAt, type WithPhotos } from '@/shared/form/photos';
import type { Koordinat } from '@/shared/geo/koordinat';
import type { KlasifikasiTemuan, ObjekTemuan } from '@/shared/master/aturan';
import { temuanItemSchema, temuanPatchSchema, type TemuanItem } from '@/shared/schemas/temuan';
import { isJumlahValid } from '@/shared/util/angka';
import { stripPrefix } from '@/shared/util/kunci-wilayah';

import { klasifikasiKategori, type TemuanItemIsian } from '../item';
import { alasanTier2Belum, sidikUkur } from '../tier';

/** Where the photos of the instruments stand among the form's. */
export const TEMPAT_UKUR: TempatFotoUkur = GRUP_FOTO_ALAT;
/** The photo groups of a finding. A place in the form has the same name. */
export const GRUP_FOTO = ['kondisi', 'eviden', ...Object.values(GRUP_FOTO_ALAT)] as const;

export type GarduIsian = Pick<
  AsetGardu,
  'id' | 'kodeGardu' | 'ulp' | 'penyulang' | 'zona' | 'alamat' | 'latitude' | 'longitude'
>;

/** What an edit has to know of the finding as it was loaded. */
export interface TemuanDimuat {
  /** The server certainly lacks it, so that everything can be changed. */
  ubahSemua: boolean;
  /** Its measurement belongs to a patrol result, and is corrected there. */
  dariPatroli: boolean;
  pengukuran: readonly PengukuranTier2[] | null;
  adaDeskripsi: boolean;
  adaTitik: boolean;
  /** Tell what was changed that only a finding on this phone can change. */
  sidikUkur: string;
  sidikTetap: string;
}

export interface IsianTemuan extends Wilayah, Titik, WithPhotos {
  objek: ObjekTemuan;
  tanggal: string;
  deskripsi: string;
  klasifikasi: KlasifikasiTemuan | null;
  gardu: GarduIsian | null;
  /** Where substations were looked for when one was chosen: the suggestions stay around that point. */
  titikSaran: Koordinat | null;
  items: readonly TemuanItemIsian[];
  tier: 1 | 2;
  ukur: UkurIsian;
  /** Null for a new finding. */
  dimuat: TemuanDimuat | null;
}

export function isianBaru(hariIni: string, objek: ObjekTemuan): IsianTemuan {
  return {
    ...WILAYAH_KOSONG,
    ...TITIK_KOSONG,
    objek,
    tanggal: hariIni,
    deskripsi: '',
    klasifikasi: null,
    gardu: null,
    titikSaran: null,
    items: [],
    tier: 1,
    ukur: ukurIsianDari(null),
    photos: {},
    dimuat: null,
  };
}

export const nilaiUkurTemuan = (isian: IsianTemuan): NilaiUkur => nilaiUkur(isian.ukur, isian, TEMPAT_UKUR);

/** All fields and photos can be changed: the finding is new, or only on this phone. */
export const bebasDiubah = ({ dimuat }: Pick<IsianTemuan, 'dimuat'>) => dimuat?.ubahSemua ?? true;

/** Whether this form can take a measurement. */
export const bisaMengukur = (isian: Pick<IsianTemuan, 'dimuat'>) => bebasDiubah(isian) && !isian.dimuat?.dariPatroli;

export const mengukur = (isian: Pick<IsianTemuan, 'dimuat' | 'tier'>) => isian.tier === 2 && bisaMengukur(isian);

/** The point is the chosen substation's own. One that isn't on Earth, such as a swapped pair, locks nothing. */
export const titikTerkunci = ({ objek, gardu }: Pick<IsianTemuan, 'objek' | 'gardu'>) =>
  objek === 'GARDU' && titikDiBumi(gardu?.latitude, gardu?.longitude) !== null;

/** The defects and further photos are asked for once a measurement shows that there is anything wrong. */
export function denganItem(isian: IsianTemuan, ambang: AmbangTier2): boolean {
  if (!mengukur(isian)) return true;
  const tingkat = tingkatNilai(isian.ukur, ambang);
  return tingkat !== null && tingkat.terburuk !== 'NORMAL';
}

/** A decimal comma is a point. Null unless both texts are numbers. */
export function titikIsian({ latitude, longitude }: Titik): Koordinat | null {
  const titik = [latitude, longitude].map((teks) => derajatDariTeks(teks.replace(',', '.')));
  return titikDiBumi(titik[0], titik[1]);
}

/** Takes a substation over, with its area and its point. */
export function pilihGardu(gardu: AsetGardu, lama: IsianTemuan, posisi: Koordinat | null): Partial<IsianTemuan> {
  const { id, kodeGardu, ulp, penyulang, zona, segmen, alamat, latitude, longitude } = gardu;
  const terkunci = titikTerkunci(lama);
  const wilayah = {
    up3: stripPrefix(gardu.up3, 'UP3'),
    ulp: stripPrefix(ulp, 'ULP'),
    penyulang: penyulang ?? '',
    zona: zona ?? '',
    segmen: segmen ?? '',
  };
  const titik = titikDiBumi(latitude, longitude);
  return {
    ...terapkanWilayah(lama, wilayah),
    gardu: { id, kodeGardu, ulp, penyulang, zona, alamat, latitude, longitude },
    ...(!terkunci && { titikSaran: titikDariIsian(lama.latitude, lama.longitude) ?? posisi }),
    ...(titik ? titikDari(titik, 'MANUAL') : terkunci && TANPA_TITIK),
  };
}

/** The point follows the photo of the condition, except where it is a substation's or that of a stored finding. */
export const titikTemuan: AturanTitik<IsianTemuan> = (acara, isian, posisi) => {
  if (isian.dimuat || titikTerkunci(isian)) return null;
  const gagal = (message: string) => ({ ocrStatus: { state: 'failed', message } as const });
  const TAK_TERDETEKSI = 'Koordinat tidak terdeteksi dari foto. Isi manual atau tap "Ambil GPS".';
  switch (acara.jenis) {
    case 'dihapus':
      return null;
    case 'kamera':
      if (!posisi) return gagal(TAK_TERDETEKSI);
      return { ...titikDari(posisi, 'EXIF'), ocrStatus: { state: 'success', message: 'Koordinat dari EXIF foto' } };
    case 'exif':
      return {
        ...titikDari(acara.titik, 'EXIF'),
        ocrStatus: { state: 'success', message: 'Koordinat dari EXIF foto' },
      };
    case 'galeri':
      return { ocrStatus: { state: 'running', message: 'Membaca koordinat dari watermark foto...' } };
    case 'terbaca': {
      const message = `OCR berhasil (skor ${acara.bacaan.score}) — verifikasi sebelum submit`;
      return { ...titikDari(acara.bacaan, 'OCR'), ocrTerakhir: acara.bacaan, ocrStatus: { state: 'success', message } };
    }
    case 'tak-terbaca': {
      const kosong = isian.latitude === '' && isian.longitude === '';
      if (acara.galat || !posisi || !kosong) return gagal(acara.galat ?? TAK_TERDETEKSI);
      const message = 'OCR tidak menemukan koordinat — pakai GPS device.';
      return { ...titikDari(posisi, 'GPS'), ocrStatus: { state: 'success', message } };
    }
    default:
      return acara satisfies never;
  }
};

const terisi = ({ kategori, jenis, masterTemuanId }: TemuanItemIsian) => !!(kategori || jenis || masterTemuanId);

/** The rows that name a defect, as they are sent. */
export function itemsKirim(items: readonly TemuanItemIsian[]): TemuanItem[] {
  return items.filter(terisi).map(({ masterTemuanId, kategori, jenis, prioritas, jumlah }) => {
    const angka = parseInt(jumlah, 10);
    return {
      masterTemuanId: masterTemuanId || null,
      kategori: kategori || null,
      jenis: jenis || null,
      prioritas: prioritas || null,
      jumlah: Number.isFinite(angka) ? angka : null,
    };
  });
}

/** Tier 1 of a finding without a defect forgets the class that the measurement had given it. */
export const pilihTier =
  (tier: 1 | 2) =>
  ({ objek, items, klasifikasi }: IsianTemuan): Partial<IsianTemuan> => ({
    tier,
    klasifikasi: tier === 1 && objek === 'JARINGAN' && !items.some(terisi) ? null : klasifikasi,
  });

/** Equal for two measurements that would be sent alike. A photo counts the same in the queue and in the form. */
export function sidikUkurIsian(isian: Pick<IsianTemuan, 'tier' | 'ukur' | 'photos'>): string {
  const foto = (tempat: string) =>
    photosAt(isian, tempat).map(({ uri }) => ({ uri, width: 0, height: 0, source: 'camera' as const }));
  const fotoBaru = { THERMOVISION: foto(TEMPAT_UKUR.THERMOVISION), PD: foto(TEMPAT_UKUR.PD) };
  return sidikUkur(isian.tier, { ...isian.ukur, fotoLama: { THERMOVISION: [], PD: [] }, fotoBaru });
}

/** Changes with the units, the substation and the photos, which an edit of a sent finding can't carry. */
export function sidikTetap(isian: IsianTemuan): string {
  const { objek, gardu, up3, ulp } = isian;
  const foto = ['kondisi', 'eviden'].map((tempat) => photosAt(isian, tempat).map(({ uri }) => uri));
  return JSON.stringify([objek, gardu?.id, up3, ulp, foto]);
}

const MAKS_ITEM = 50;

function periksaTitik(isian: IsianTemuan): string | null {
  const { latitude, longitude, dimuat } = isian;
  const kosong = `${latitude}${longitude}`.trim() === '';
  if (kosong && dimuat && !dimuat.adaTitik) return null;
  if (kosong) return 'Koordinat wajib diisi';
  return titikIsian(isian) ? null : 'Koordinat tidak valid';
}

function periksaTempat({ objek, gardu, up3, ulp, dimuat }: IsianTemuan): string | null {
  // Where a sent finding belongs is only shown, so that nobody could mend it here.
  if (dimuat?.ubahSemua === false) return null;
  if (objek === 'GARDU') {
    if (!gardu) return 'Gardu wajib dipilih';
    return up3.trim() && ulp.trim() ? null : 'Gardu ini belum punya UP3 atau ULP di data aset. Pilih gardu lain.';
  }
  if (!up3.trim()) return 'UP3 wajib diisi';
  return ulp.trim() ? null : 'ULP wajib diisi';
}

function periksaTemuan(isian: IsianTemuan, ambang: AmbangTier2): string | null {
  const isi = isian.items.filter(terisi);
  if (mengukur(isian)) {
    const alasan = alasanTier2Belum(nilaiUkurTemuan(isian), ambang);
    if (alasan) return alasan;
    return isi.some(({ kategori }) => klasifikasiKategori(kategori) === 'VEGETASI')
      ? 'Temuan alat ukur tidak bisa berisi item vegetasi. Hapus itemnya, atau pilih Tier 1.'
      : null;
  }
  return isi.length === 0 && !isian.klasifikasi ? 'Tambahkan minimal 1 jenis temuan' : null;
}

function periksaItems(items: readonly TemuanItemIsian[]): string | null {
  const isi = items.filter(terisi);
  const salah = isi.findIndex(({ jumlah }) => !isJumlahValid(jumlah) || parseInt(jumlah, 10) < 1);
  if (salah >= 0) return `Item ${salah + 1}: jumlah wajib minimal 1`;
  if (isi.length > MAKS_ITEM) return `Paling banyak ${MAKS_ITEM} jenis temuan`;
  const terlalu = itemsKirim(items).findIndex((item) => !v.is(temuanItemSchema, item));
  return terlalu < 0 ? null : `Item ${terlalu + 1}: isian terlalu panjang atau jumlahnya terlalu besar`;
}

/** The server takes no empty description in an edit, so that one can't be cleared. */
function periksaDeskripsi({ deskripsi, dimuat }: IsianTemuan): string | null {
  const teks = deskripsi.trim();
  if (teks.length > 2000) return 'Deskripsi maksimal 2000 karakter';
  if (!dimuat || dimuat.ubahSemua) return null;
  if (teks === '') return dimuat.adaDeskripsi ? 'Deskripsi yang sudah terkirim tidak bisa dikosongkan' : null;
  return v.is(temuanPatchSchema, { deskripsi: teks }) ? null : 'Deskripsi minimal 3 huruf';
}

/** The message of the first rule that fails, or null. */
export function periksaIsian(isian: IsianTemuan, ambang: AmbangTier2): string | null {
  return (
    (isian.tanggal ? null : 'Tanggal temuan wajib diisi') ??
    periksaTitik(isian) ??
    periksaTempat(isian) ??
    periksaTemuan(isian, ambang) ??
    periksaItems(isian.items) ??
    periksaDeskripsi(isian)
  );
}
