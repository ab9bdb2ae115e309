import type { DeviceLocation } from '@/platform/location/types';
import { saranLokasiAkurat } from '@/shared/lokasi/perkiraan';

const BATAS_AKURASI_METER = 25;

type Akurasi = DeviceLocation['accuracy'] | undefined;

export const gpsLemah = (akurasi: Akurasi): boolean => typeof akurasi !== 'number' || akurasi > BATAS_AKURASI_METER;

export function teksGpsLemah(akurasi: Akurasi): string {
  return typeof akurasi === 'number'
    ? `Akurasi GPS ±${Math.round(akurasi)} m — konfirmasi sebelum ambil`
    : 'GPS belum tersedia — koordinat foto bisa kosong';
}

export function pertanyaanGpsLemah(akurasi: Akurasi): string {
  const saatIni = typeof akurasi === 'number' ? `±${Math.round(akurasi)} m` : 'tidak tersedia';
  return (
    `Akurasi saat ini ${saatIni} (batas aman ±${BATAS_AKURASI_METER} m).${saranLokasiAkurat()}\n\n` +
    'Koordinat yang di-burn ke foto bisa meleset ratusan meter dari lokasi sebenarnya. Tetap ambil?'
  );
}
