import {
  lepasDariFoto,
  titikDari,
  TANPA_TITIK,
  TITIK_KOSONG,
  type AturanTitik,
  type Titik,
} from '@/components/form/titik/aturan';
import { terapkanWilayah, WILAYAH_KOSONG, type Wilayah } from '@/components/laporan/form/wilayah';
import { derajatDariTeks, titikDariIsian, titikDiBumi } from '@/components/lokasi/isian-koordinat';
import type { AsetGardu } from '@/features/gardu/rekaman';
import type { NilaiUkur, UkurIsian } from '@/features/inspeksi-rutin/aturan/nilai-ukur';
import { GRUP_FOTO_ALAT, type AmbangTier2, type PengukuranTier2 } from '@/features/inspeksi-rutin/aturan/ukur';
import { nilaiUkur, ukurIsianDari, type TempatFotoUkur } from '@/features/inspeksi-rutin/form/ukur';
import { isNewPhoto, photosAt, storedIdentity, type FormPhoto, type WithPhotos } from '@/shared/form/photos';
import { titikTerpakai, type Koordinat } from '@/shared/geo/koordinat';
import type { KlasifikasiTemuan, ObjekTemuan } from '@/shared/master/aturan';
import type { TemuanItem } from '@/shared/schemas/temuan';
import { stripPrefix } from '@/shared/util/kunci-wilayah';

import { lengkapiTersimpan, type TemuanItemIsian } from '../item';
import { sidikUkur, tampilItemTier2 } from '../tier';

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
  items: readonly TemuanItemIsian[];
  /** The form as it was filled, where all of the finding can be changed. */
  awal?: IsianTemuan;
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
  titikSaran: (Koordinat & { accuracy?: number | null }) | null;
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

/** The point is the chosen substation's own. One that can't be right, such as a swapped pair or 0/0, locks nothing. */
export const titikTerkunci = ({ objek, gardu }: Pick<IsianTemuan, 'objek' | 'gardu'>) =>
  objek === 'GARDU' && titikTerpakai(gardu?.latitude, gardu?.longitude) !== null;

/** The defects and further photos are asked for once a measurement shows that there is anything wrong. */
export function denganItem(isian: IsianTemuan, ambang: AmbangTier2): boolean {
  return !mengukur(isian) || tampilItemTier2(isian.ukur, ambang);
}

/** A decimal comma is a point. Null unless both texts are numbers. */
export function titikIsian({ latitude, longitude }: Titik): Koordinat | null {
  const titik = [latitude, longitude].map((teks) => derajatDariTeks(teks.replace(',', '.')));
  return titikDiBumi(titik[0], titik[1]);
}

/** Takes a substation over, with its area and its point. `dicari` is where it was looked for, if not around the form's point. */
export function pilihGardu(
  gardu: AsetGardu,
  lama: IsianTemuan,
  dicari: IsianTemuan['titikSaran'],
): Partial<IsianTemuan> {
  const { id, kodeGardu, ulp, penyulang, zona, segmen, alamat, latitude, longitude } = gardu;
  const terkunci = titikTerkunci(lama);
  const wilayah = {
    up3: stripPrefix(gardu.up3, 'UP3'),
    ulp: stripPrefix(ulp, 'ULP'),
    penyulang: penyulang ?? '',
    zona: zona ?? '',
    segmen: segmen ?? '',
  };
  const titik = titikTerpakai(latitude, longitude);
  return {
    ...terapkanWilayah(lama, wilayah),
    gardu: { id, kodeGardu, ulp, penyulang, zona, alamat, latitude, longitude },
    ...(!terkunci && { titikSaran: dicari ?? titikDariIsian(lama.latitude, lama.longitude) }),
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
      if (!posisi) return { ...lepasDariFoto(isian, null), ...gagal(TAK_TERDETEKSI) };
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
    case 'tak-terbaca':
      // A gallery photo may be from anywhere: neither the phone's position nor the point of an earlier photo is its place.
      return { ...lepasDariFoto(isian, null), ...gagal(acara.galat ?? TAK_TERDETEKSI) };
    default:
      return acara satisfies never;
  }
};

/** A row that names a defect. */
export const terisi = ({ kategori, jenis, masterTemuanId }: TemuanItemIsian) => !!(kategori || jenis || masterTemuanId);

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

/** Takes over rows that the master data completed. That is no change of a stored finding. */
export const lengkapiItems =
  (lengkap: readonly TemuanItemIsian[]) =>
  ({ items, dimuat }: IsianTemuan): Pick<IsianTemuan, 'items' | 'dimuat'> => ({
    items: lengkap,
    dimuat: dimuat && { ...dimuat, items: lengkapiTersimpan(dimuat.items, { kini: items, lengkap }) },
  });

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
  const satu = (foto: FormPhoto) => (isNewPhoto(foto) ? foto.uri : storedIdentity(foto));
  const foto = ['kondisi', 'eviden'].map((tempat) => photosAt(isian, tempat).map(satu));
  return JSON.stringify([objek, gardu?.id, up3, ulp, foto]);
}
