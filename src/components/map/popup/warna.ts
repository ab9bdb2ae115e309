import { uraiWarna } from '../ikon';

const HEKSA_PENUH = /^#(?:[0-9a-f]{3}|[0-9a-f]{6})$/i;

function kanalPenuh(warna: string): readonly number[] | null {
  return HEKSA_PENUH.test(warna) ? uraiWarna(warna).slice(0, 3) : null;
}

/** The tint of a status strip. What isn't a plain hexadecimal colour gives grey. */
export function hexKeRgba(warna: string): string {
  return `rgba(${(kanalPenuh(warna) ?? [107, 114, 128]).join(',')},0.14)`;
}

/** A data colour as text: lighter in the dark theme, where most would be too dim. */
export function teksPopup(warna: string, gelap: boolean): string {
  const kanal = gelap && kanalPenuh(warna);
  if (!kanal) return warna;
  const heksa = (nilai: number) =>
    Math.round(nilai + (255 - nilai) * 0.4)
      .toString(16)
      .padStart(2, '0');
  return `#${kanal.map(heksa).join('')}`;
}
