import { ingat } from '@/shared/util/ingat';

import { PALET_GELAP, PALET_TERANG } from './palet';
import { PUTIH, TEKS_GELAP_DI_SOLID } from './warna';

/** Text and background must differ at least this much to be readable, by WCAG 2. */
const KONTRAS_TERBACA = 4.5;
const TEKS_GELAP = PALET_TERANG.teks;

type Kanal = [merah: number, hijau: number, biru: number];

function kanal(warna: string): Kanal {
  const baca = (mulai: number) => parseInt(warna.slice(mulai, mulai + 2), 16);
  return [baca(1), baca(3), baca(5)];
}

function ubahKanal(warna: string, ubah: (nilai: number) => number): string {
  const heksa = (nilai: number) => Math.round(ubah(nilai)).toString(16).padStart(2, '0');
  return `#${kanal(warna).map(heksa).join('')}`;
}

function luminans(warna: string): number {
  const linear = (nilai: number) => {
    const bagian = nilai / 255;
    return bagian <= 0.04045 ? bagian / 12.92 : ((bagian + 0.055) / 1.055) ** 2.4;
  };
  const [merah, hijau, biru] = kanal(warna);
  return 0.2126 * linear(merah) + 0.7152 * linear(hijau) + 0.0722 * linear(biru);
}

/** Not a number for a colour that isn't written as "#rrggbb", so that every comparison with it is false. */
export function kontras(terang: string, gelap: string): number {
  return (luminans(terang) + 0.05) / (luminans(gelap) + 0.05);
}

function heksaPenuh(warna: string): boolean {
  return /^#[0-9a-f]{6}$/i.test(warna);
}

function digelapkan(warna: string): string {
  for (let faktor = 1; faktor > 0; faktor -= 0.02) {
    const calon = ubahKanal(warna, (nilai) => nilai * faktor);
    if (kontras(PUTIH, calon) >= KONTRAS_TERBACA) return calon;
  }
  return warna;
}

function dicerahkan(warna: string): string {
  for (let faktor = 0.04; faktor <= 1; faktor += 0.04) {
    const calon = ubahKanal(warna, (nilai) => nilai + (255 - nilai) * faktor);
    if (kontras(calon, PALET_GELAP.permukaan) >= KONTRAS_TERBACA) return calon;
  }
  return warna;
}

/** A data colour as text on light surfaces: itself, or darkened just enough to be readable. */
export const teksBerwarna = ingat((warna: string) =>
  kontras(PUTIH, warna) < KONTRAS_TERBACA ? digelapkan(warna) : warna,
);

/** A data colour as text on dark surfaces: itself, or lightened just enough to be readable. */
export const teksBerwarnaGelap = ingat((warna: string) =>
  heksaPenuh(warna) && kontras(warna, PALET_GELAP.permukaan) < KONTRAS_TERBACA ? dicerahkan(warna) : warna,
);

export function teksBerwarnaTema(warna: string, gelap: boolean): string {
  return gelap ? teksBerwarnaGelap(warna) : teksBerwarna(warna);
}

/** The more readable of white and dark text on a chip of this colour. */
export function teksDiAtas(latar: string): string {
  return kontras(latar, TEKS_GELAP) <= kontras(PUTIH, latar) ? PUTIH : TEKS_GELAP;
}

/** Text and icons on a solid accent or status fill. */
export function teksDiSolid(isi: string, gelap: boolean): string {
  return gelap && heksaPenuh(isi) && teksDiAtas(isi) !== PUTIH ? TEKS_GELAP_DI_SOLID : PUTIH;
}

/** A colour written as "#rrggbb", with an opacity between 0 and 1. */
export function warnaTransparan(warna: string, alfa: number): string {
  return `rgba(${kanal(warna).join(', ')}, ${alfa})`;
}
