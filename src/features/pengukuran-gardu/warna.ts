import type { KunciBeban, KunciUnbalance } from '@/features/gardu/aturan/kategori';
import { buatGaya } from '@/shared/ui/gaya';

export interface WarnaKategori {
  label: string;
  bg: string;
  fg: string;
}

export const warnaUnbalance = buatGaya((palet): Record<KunciUnbalance, WarnaKategori> => ({
  normal: { label: 'SEIMBANG', bg: palet.okTint, fg: palet.okTeks },
  warning: { label: 'WASPADA', bg: palet.pendingTint, fg: palet.pendingTeks },
  unbalance: { label: 'TIDAK SEIMBANG', bg: palet.bahayaTint, fg: palet.bahayaTeks },
}));

export const warnaBeban = buatGaya((palet): Record<KunciBeban, WarnaKategori> => ({
  super: { label: 'SUPER OVERLOAD', bg: palet.bahayaTint, fg: palet.bahayaTeks },
  over: { label: 'OVERLOAD', ...(palet.gelap ? { bg: '#3d2716', fg: '#fdba74' } : { bg: '#FFEDD5', fg: '#9A3412' }) },
  normal: { label: 'NORMAL', bg: palet.okTint, fg: palet.okTeks },
  under: { label: 'UNDERLOAD', ...(palet.gelap ? { bg: '#0c2a3d', fg: '#7dd3fc' } : { bg: '#E0F2FE', fg: '#075985' }) },
}));
