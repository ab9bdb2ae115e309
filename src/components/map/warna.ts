import { ingat } from '@/shared/util/ingat';

import { uraiWarna } from './ikon';

export const WARNA_MARKER = '#0066CC';
export const WARNA_GARIS = '#F97316';
export const WARNA_TITIK = '#0F172A';
export const TEPI_PIN = '#111827';
export const SOROT = '#0066CC';

export const KLUSTER = {
  kecil: 'rgba(22,163,74,0.92)',
  sedang: 'rgba(245,158,11,0.92)',
  besar: 'rgba(220,38,38,0.92)',
  tepi: 'rgba(255,255,255,0.9)',
  angkaSedang: '#111827',
};

const HEKSADESIMAL = /^#[0-9a-f]{3,8}$/i;
const RGB = /^rgba?\([\d .,%]*\)$/;

/** Returns the colour if it is hexadecimal, the only form that lines and popup rows accept. */
export function warnaHeksadesimal(warna: string | null | undefined): string | null {
  return warna && HEKSADESIMAL.test(warna) ? warna : null;
}

/** Markers also take "rgb(…)" and "rgba(…)". */
export function warnaAman(warna: string | null | undefined): string | null {
  return warnaHeksadesimal(warna) ?? (warna && RGB.test(warna) ? warna : null);
}

/** Converts a colour to "rgba(…)", which the renderer reads on every phone. */
export const keRgbaGpu = ingat((warna: string) => `rgba(${uraiWarna(warna).join(',')})`);
