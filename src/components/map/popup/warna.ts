import { buatGaya } from '@/shared/ui/gaya';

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

export const TANPA_WARNA = '#6B7280';
export const LATAR_LABEL_FOTO = 'rgba(0, 0, 0, 0.55)';
export const WARNA_AKSI = '#16A34A';

/** The popup's colours that the palette doesn't have. */
const KHUSUS = {
  terang: {
    tepi: 'transparent',
    tautanTekan: '#0052A3',
    aksiGarisTepi: '#BFD3EA',
    tutupTeks: '#6B7280',
    tutupLatar: 'rgba(241,245,249,0.92)',
  },
  gelap: {
    tepi: '#56616e',
    tautanTekan: '#1f5bb8',
    aksiGarisTepi: '#2f4f80',
    tutupTeks: '#a3adb8',
    tutupLatar: 'rgba(42,49,59,0.92)',
  },
} as const;

export const warnaKartu = buatGaya((palet) => ({
  latar: palet.permukaan,
  judul: palet.teks,
  sub: palet.sekunderLembut,
  label: palet.pudar,
  nilai: palet.sekunder,
  tautan: palet.aksenIsi,
  teksTautan: palet.aksen,
  garisTeks: palet.slate[900],
  garisTepi: palet.slate[300],
  tekanLatar: palet.slate[100],
  fotoLatar: palet.abu[100],
  ...KHUSUS[palet.skema],
}));
