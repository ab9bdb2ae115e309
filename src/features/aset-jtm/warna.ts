import type { Palet } from '@/shared/ui/palet';

import { beroperasi } from './format';
import { bandingAlami } from './urutan';

type Teks = string | null | undefined;

export const WARNA_JTM = '#F97316';
export const WARNA_TANPA_PENYULANG = '#64748B';

export const WARNA_PERHATIAN = '#D97706';
export const WARNA_TANPA_KOORDINAT = '#B45309';

/** On a map: an ordinary pole, what belongs to another line, the pole at which a branch starts, a pole being placed. */
export const WARNA_PETA = {
  tiang: '#0F172A',
  lain: '#94A3B8',
  sambung: '#64748B',
  calon: '#16A34A',
  lingkar: 'rgba(15,23,42,0.35)',
  lencanaGelap: 'rgba(15,23,42,0.9)',
};

/** The background of buttons and notices that float over a map. */
export const latarDiPeta = ({ gelap, kaca }: Palet): string => (gelap ? kaca : 'rgba(255,255,255,0.96)');

export const warnaStatusOperasi = (status: Teks): string => (beroperasi(status) ? '#16A34A' : '#9CA3AF');

/** Saturation and lightness are percentages. */
export function hslKeHex(hue: number, saturasi: number, terang: number): string {
  const l = terang / 100;
  const a = (saturasi / 100) * Math.min(l, 1 - l);
  const kanal = [0, 8, 4].map((n) => {
    const k = (n + hue / 30) % 12;
    const nilai = Math.round((l - a * Math.max(-1, Math.min(k - 3, 9 - k, 1))) * 255);
    return nilai.toString(16).padStart(2, '0');
  });
  return `#${kanal.join('').toUpperCase()}`;
}

export type PetaWarna = ReadonlyMap<string, string>;

/** Stepping around the colour wheel by this angle keeps neighbours far apart, however many there are. */
const SUDUT_EMAS = 137.508;

const kunciPenyulang = (nama: Teks) => (nama ?? '').trim().toUpperCase();

/**
 * A colour for each feeder, by its rank. Give it all of the user's lines, so that every screen gets the same colours.
 */
export function petaWarnaPenyulang(nama: readonly Teks[]): PetaWarna {
  const kunci = [...new Set(nama.map(kunciPenyulang))].filter(Boolean).sort(bandingAlami);
  return new Map(
    kunci.map((satu, i) => [satu, hslKeHex(Math.round((24 + SUDUT_EMAS * i) % 360), 78, i % 2 === 0 ? 44 : 34)]),
  );
}

export function warnaPenyulang(peta: PetaWarna, nama: Teks, cadangan = WARNA_TANPA_PENYULANG): string {
  return peta.get(kunciPenyulang(nama)) ?? cadangan;
}

/** The fill of the editor's switches while they are on. */
export const latarAktif = ({ gelap, aksenIsi, slate }: Palet): string => (gelap ? aksenIsi : slate[900]);
