import type { Palet } from '@/shared/ui/palet';

/** The same in every scale, chart and label. */
export const WARNA_KELAS = {
  terburuk: '#DC2626',
  waspada: '#F97316',
  normal: '#16A34A',
  ringan: '#0EA5E9',
  tanpa: '#9CA3AF',
} as const;

/** For the pills of statuses that say how a substation is operated. */
export const WARNA_OPERASI: Readonly<Partial<Record<string, string>>> = {
  operasi: '#16A34A',
  siaga: '#F59E0B',
  padam: '#DC2626',
  dismantle: '#6B7280',
};

export function warnaWaktu({ gelap, kuning }: Palet) {
  return {
    Siang: { color: kuning[500], bg: kuning[100] },
    Malam: gelap ? { color: '#a5b4fc', bg: '#252a4d' } : { color: '#4F46E5', bg: '#E0E7FF' },
  };
}

/** The load's text on the day and night cards. Its bounds are not those of the load categories. */
export function warnaPersenBeban(pctLoad: number): string {
  if (pctLoad > 100) return '#991B1B';
  if (pctLoad > 80) return '#9A3412';
  return pctLoad > 60 ? '#92400E' : '#166534';
}

export const WARNA_BEBAN_AMAN = '#059669';

/** A status after a change in the history. */
export const WARNA_STATUS_BARU = { beroperasi: '#15803D', lain: '#B45309' } as const;
