import { teksBerwarnaTema } from '@/shared/ui/kontras';
import type { Palet } from '@/shared/ui/palet';
import { brand, colors, semantic } from '@/shared/ui/token';

/** How urgent something is. Without a tone it is only told. */
export type NadaRingkasan = 'kritis' | 'perhatian';

/** Amber text. In the light theme it is dark enough to be read in the sun. */
export const teksPerhatian = ({ kuning, gelap }: Palet): string => teksBerwarnaTema(kuning[600], gelap);

export function warnaNadaRingkasan(palet: Palet, nada: NadaRingkasan | null | undefined, biasa: string): string {
  return nada === 'kritis' ? palet.bahaya : nada === 'perhatian' ? teksPerhatian(palet) : biasa;
}

/** The same in every theme, since the legends name them. */
export const WARNA_BATANG = {
  utama: brand.primary,
  muda: brand.primaryLight,
  kuning: colors.accent.amber,
  menunggu: semantic.warning,
  selesai: semantic.success,
  bahaya: semantic.danger,
} as const;

const UMUR_BIASA = '#94A3B8';

/** By the age in days: red after three months, amber after one. */
export function warnaUmur(hari: number | null): string {
  if (hari === null || hari <= 30) return UMUR_BIASA;
  return hari > 90 ? semantic.danger : colors.accent.amber;
}
