import type { ImageEdit, ImageSize } from '@/platform/image-editor/types';

export const SISI_PANJANG = 1600;
export const SISI_PENDEK = 1200;

export const ORIENTASI_POTRET = 0;
export const ORIENTASI_LANSKAP_KIRI = 1;
export const ORIENTASI_LANSKAP_KANAN = 2;

/** How the phone is held. Sideways, the roll angle is positive on the left and negative on the right. */
export type Orientasi = typeof ORIENTASI_POTRET | typeof ORIENTASI_LANSKAP_KIRI | typeof ORIENTASI_LANSKAP_KANAN;

export const PIKSEL_TANGKAPAN_MAKS = 5_100_000;
export const PIKSEL_TANGKAPAN_RINGAN = 3_200_000;
export const UKURAN_TANGKAPAN_CADANGAN = '1600x1200';

const RASIO_LANSKAP = SISI_PANJANG / SISI_PENDEK;
const TOLERANSI_RASIO = 0.01;

/** How the phone was held when a photo was taken. */
export interface CaraPegang {
  /** Without it the photo stays as it is turned. */
  orientasi?: Orientasi;
  /** The roll angle in degrees; null while the phone lay flat. */
  sudut?: number | null;
  kamera?: 'back' | 'front';
}

export interface RencanaFoto {
  potong: NonNullable<ImageEdit['crop']> | null;
  ubahUkuran: ImageSize[];
  /** Degrees, clockwise. */
  putar: 0 | 90 | -90;
  /** The width of the finished photo. */
  lebar: number;
  tinggi: number;
}

/** How a picture becomes a standard photo: 4:3 or 3:4, upright as the phone was held, and no larger than needed. */
export function rencanaNormalisasi({
  lebar,
  tinggi,
  ...pegang
}: CaraPegang & { lebar: number; tinggi: number }): RencanaFoto {
  const lanskap = lebar > tinggi;
  const putar = putaran(lanskap, pegang);
  const potong = potongTengah(lebar, tinggi, lanskap ? RASIO_LANSKAP : 1 / RASIO_LANSKAP);
  const terpotong = { width: potong?.width ?? lebar, height: potong?.height ?? tinggi };
  const standar = lanskap ? { width: SISI_PANJANG, height: SISI_PENDEK } : { width: SISI_PENDEK, height: SISI_PANJANG };
  const terlaluBesar = Math.max(terpotong.width, terpotong.height) > SISI_PANJANG;
  const ubahUkuran = terlaluBesar ? langkahMengecil(terpotong, standar) : [];
  const { width, height } = ubahUkuran.at(-1) ?? terpotong;
  return { potong, ubahUkuran, putar, lebar: putar ? height : width, tinggi: putar ? width : height };
}

/** A camera delivers some photos as the sensor lies in the phone, not as the phone was held. */
function putaran(lanskap: boolean, { orientasi, sudut, kamera }: CaraPegang): RencanaFoto['putar'] {
  if (orientasi === undefined || lanskap === (orientasi !== ORIENTASI_POTRET)) return 0;
  const rebahKeKanan = typeof sudut === 'number' && sudut <= -20 && sudut >= -160;
  const searahJarumJam = lanskap ? !rebahKeKanan : orientasi !== ORIENTASI_LANSKAP_KIRI;
  // The front camera sees the world mirrored.
  return searahJarumJam === (kamera !== 'front') ? 90 : -90;
}

function potongTengah(lebar: number, tinggi: number, rasio: number): RencanaFoto['potong'] {
  if (Math.abs(lebar / tinggi - rasio) <= TOLERANSI_RASIO) return null;
  const width = Math.min(lebar, Math.round(tinggi * rasio));
  const height = Math.min(tinggi, Math.round(lebar / rasio));
  return { originX: Math.floor((lebar - width) / 2), originY: Math.floor((tinggi - height) / 2), width, height };
}

/** Halves a size until the last step shrinks by no more than that: more at once would lose detail. */
export function langkahMengecil(dari: ImageSize, ke: ImageSize): ImageSize[] {
  const langkah: ImageSize[] = [];
  let { width, height } = dari;
  while (width > 2 * ke.width) {
    [width, height] = [Math.round(width / 2), Math.round(height / 2)];
    langkah.push({ width, height });
  }
  return [...langkah, ke];
}

/** The size at which a picture fits the standard one, whole. Null when it does already. */
export function batasUkuran(width: number, height: number): ImageSize | null {
  if (width <= 0 || height <= 0) return null;
  const skala = Math.min(SISI_PANJANG / Math.max(width, height), SISI_PENDEK / Math.min(width, height));
  if (skala >= 1) return null;
  return { width: Math.round(width * skala), height: Math.round(height * skala) };
}

/** Of the sizes that a camera offers, such as "4000x3000", the largest 4:3 one within the limit. */
export function pilihUkuranTangkapan(daftar: readonly string[], pikselMaks = PIKSEL_TANGKAPAN_MAKS): string | null {
  let terpilih: string | null = null;
  let terbanyak = 0;
  for (const ukuran of daftar.map((teks) => teks.trim())) {
    const [, lebar = 0, tinggi = 0] = (/^(\d+)x(\d+)$/.exec(ukuran) ?? []).map(Number);
    const piksel = lebar * tinggi;
    const rasio = Math.max(lebar, tinggi) / Math.min(lebar, tinggi);
    if (piksel > terbanyak && piksel <= pikselMaks && Math.abs(rasio - RASIO_LANSKAP) <= TOLERANSI_RASIO) {
      terpilih = ukuran;
      terbanyak = piksel;
    }
  }
  return terpilih;
}

/** Below this share of gravity in the plane of the screen, a phone lies too flat to tell how it is turned. */
const RASIO_BIDANG_MIN = 0.45;
const SUDUT_MASUK_LANSKAP = 55;
const SUDUT_KELUAR_LANSKAP = 35;

// The gravity sensor calls these two outside the app's own thread, where no other function exists.

/** How far the phone is turned, in degrees from upright. Null while it lies flat. */
export function sudutTegak(x: number, y: number, z: number): number | null {
  'worklet';
  const bidang = Math.hypot(x, y);
  const total = Math.hypot(x, y, z);
  if (total < 0.001 || bidang / total < RASIO_BIDANG_MIN) return null;
  return (Math.atan2(-x, -y) * 180) / Math.PI;
}

/** A phone held between two orientations keeps the one it had, so that it doesn't flicker. */
export function klasifikasiOrientasi(x: number, y: number, z: number, sebelumnya: Orientasi): Orientasi {
  'worklet';
  const sudut = sudutTegak(x, y, z);
  if (sudut === null) return sebelumnya;
  const besar = Math.abs(sudut);
  if (besar >= SUDUT_MASUK_LANSKAP && besar <= 180 - SUDUT_MASUK_LANSKAP) {
    return sudut > 0 ? ORIENTASI_LANSKAP_KIRI : ORIENTASI_LANSKAP_KANAN;
  }
  return besar <= SUDUT_KELUAR_LANSKAP || besar >= 180 - SUDUT_KELUAR_LANSKAP ? ORIENTASI_POTRET : sebelumnya;
}
