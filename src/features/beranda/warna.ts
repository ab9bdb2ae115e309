import { buatGaya } from '@/shared/ui/gaya';
import { teksBerwarnaTema, warnaTransparan } from '@/shared/ui/kontras';
import type { Palet } from '@/shared/ui/palet';

/** The colours by which the entries of the menus are known, each with its light tint. */
export const IDENTITAS = {
  merah: { color: '#DC2626', bg: '#FEF2F2' },
  merahTua: { color: '#B91C1C', bg: '#FEF2F2' },
  jingga: { color: '#F97316', bg: '#FFF7ED' },
  jinggaTua: { color: '#EA580C', bg: '#FFF7ED' },
  bata: { color: '#C2410C', bg: '#FFF7ED' },
  bataTua: { color: '#9A3412', bg: '#FFF7ED' },
  cokelat: { color: '#B45309', bg: '#FEF3C7' },
  hijau: { color: '#16A34A', bg: '#F0FDF4' },
  toska: { color: '#14B8A6', bg: '#F0FDFA' },
  toskaTua: { color: '#0D9488', bg: '#F0FDFA' },
  biru: { color: '#0066CC', bg: '#EFF6FF' },
  biruLaut: { color: '#0369A1', bg: '#F0F9FF' },
  nila: { color: '#4F46E5', bg: '#EEF2FF' },
  unguMuda: { color: '#8B5CF6', bg: '#F5F3FF' },
  ungu: { color: '#7C3AED', bg: '#F5F3FF' },
  unguTua: { color: '#6D28D9', bg: '#F5F3FF' },
  merahJambu: { color: '#EC4899', bg: '#FDF2F8' },
  kelabu: { color: '#334155', bg: '#F1F5F9' },
};

export function ikonModul(palet: Palet, color: string): string {
  return palet.gelap ? teksBerwarnaTema(color, true) : color;
}

export function latarIkon(palet: Palet, color: string, bg: string): string {
  return palet.gelap && /^#[0-9a-f]{6}$/i.test(color) ? warnaTransparan(ikonModul(palet, color), 0.16) : bg;
}

export const warnaBeranda = buatGaya(({ gelap, garis, permukaanMuda, pudar }) =>
  gelap
    ? { tepiUbin: garis, ubinDitekan: permukaanMuda, panah: pudar, draf: '#fb923c', tier2: '#a78bfa' }
    : { tepiUbin: '#DDE1E7', ubinDitekan: '#F1F3F6', panah: '#C4C8CF', draf: '#C2410C', tier2: '#7C3AED' },
);

export const BAYANGAN_BILAH = '0 4px 16px rgba(15, 23, 42, 0.12)';
export const BAYANGAN_TOMBOL_BARU = '0 6px 12px rgba(0, 102, 204, 0.38)';

/** The sync button's colours carry its state, so they are the same in both themes. */
export const WARNA_SINKRON = {
  idle: { fg: '#6B7280', bg: 'rgba(107, 114, 128, 0.10)' },
  selesai: { fg: '#16A34A', bg: 'rgba(22, 163, 74, 0.12)' },
  menunggu: { fg: '#EA580C', bg: 'rgba(234, 88, 12, 0.12)' },
  mengirim: { fg: '#0066CC', bg: 'rgba(0, 102, 204, 0.12)' },
  offline: { fg: '#64748B', bg: 'rgba(100, 116, 139, 0.12)' },
  gagal: { fg: '#DC2626', bg: 'rgba(220, 38, 38, 0.12)' },
};

/** The colours by which the layers of the map are known. */
export const WARNA_LAPISAN = { gardu: '#0066CC', jtm: '#F97316', tiang: '#334155', jtr: '#EAB308' };

/** The same for the layers of work that no menu gives its colour, and for markers whose status has none. */
export const WARNA_PEKERJAAN = {
  temuan: '#F59E0B',
  jtmr: '#0284C7',
  gardu: '#0891B2',
  row: '#9CA3AF',
  kms: '#0066CC',
};

/** Buttons in the popups of the map. */
export const WARNA_AKSI = { pekerjaan: '#0891B2', terlambat: '#B91C1C' };

/** The line between two buttons of a map capsule. */
export const garisKapsul = buatGaya(({ gelap }) => (gelap ? 'rgba(255, 255, 255, 0.08)' : 'rgba(15, 23, 42, 0.10)'));
