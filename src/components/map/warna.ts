import { ingat } from '@/shared/util/ingat';

import { uraiWarna } from './ikon';

export const WARNA_MARKER = '#0066CC';
export const WARNA_GARIS = '#F97316';

const HEKSADESIMAL = /^#[0-9a-f]{3,8}$/i;
const RGB = /^rgba?\([\d .,%]*\)$/;

/** The only form that lines and rows of popups take. */
export function warnaHeksadesimal(warna: string | null | undefined): string | null {
  return warna && HEKSADESIMAL.test(warna) ? warna : null;
}

/** Markers also take "rgb(…)" and "rgba(…)". */
export function warnaAman(warna: string | null | undefined): string | null {
  return warnaHeksadesimal(warna) ?? (warna && RGB.test(warna) ? warna : null);
}

/** In the one form that the renderer reads on every phone. */
export const keRgbaGpu = ingat((warna: string) => `rgba(${uraiWarna(warna).join(',')})`);
