import type { Palet } from '@/shared/ui/palet';
import { brand, colors, semantic } from '@/shared/ui/token';

/** How urgent something is. Without a tone it is only told. */
export type NadaRingkasan = 'kritis' | 'perhatian';

export function warnaNadaRingkasan(
  { bahaya, kuning }: Palet,
  nada: NadaRingkasan | null | undefined,
  biasa: string,
): string {
  return nada === 'kritis' ? bahaya : nada === 'perhatian' ? kuning[600] : biasa;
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
