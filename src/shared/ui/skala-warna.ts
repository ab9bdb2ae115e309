export type PaletSkala = Record<50 | 100 | 200 | 300 | 400 | 500 | 600 | 700 | 800 | 900, string>;

/** In both themes 100 is a subtle fill and 900 strong text. */
export interface SkalaWarna {
  abu: PaletSkala;
  slate: PaletSkala & Record<950, string>;
  merah: PaletSkala;
  kuning: PaletSkala;
  hijau: PaletSkala;
  biru: PaletSkala;
}

export const SKALA_TERANG: SkalaWarna = {
  abu: {
    50: '#F9FAFB',
    100: '#F3F4F6',
    200: '#E5E7EB',
    300: '#D1D5DB',
    400: '#9CA3AF',
    500: '#6B7280',
    600: '#4B5563',
    700: '#374151',
    800: '#1F2937',
    900: '#111827',
  },
  slate: {
    50: '#F8FAFC',
    100: '#F1F5F9',
    200: '#E2E8F0',
    300: '#CBD5E1',
    400: '#94A3B8',
    500: '#64748B',
    600: '#475569',
    700: '#334155',
    800: '#1E293B',
    900: '#0F172A',
    950: '#020617',
  },
  merah: {
    50: '#FEF2F2',
    100: '#FEE2E2',
    200: '#FECACA',
    300: '#FCA5A5',
    400: '#F87171',
    500: '#EF4444',
    600: '#DC2626',
    700: '#B91C1C',
    800: '#991B1B',
    900: '#7F1D1D',
  },
  kuning: {
    50: '#FFFBEB',
    100: '#FEF3C7',
    200: '#FDE68A',
    300: '#FCD34D',
    400: '#FBBF24',
    500: '#F59E0B',
    600: '#D97706',
    700: '#B45309',
    800: '#92400E',
    900: '#78350F',
  },
  hijau: {
    50: '#F0FDF4',
    100: '#DCFCE7',
    200: '#BBF7D0',
    300: '#86EFAC',
    400: '#4ADE80',
    500: '#22C55E',
    600: '#16A34A',
    700: '#15803D',
    800: '#166534',
    900: '#14532D',
  },
  biru: {
    50: '#EFF6FF',
    100: '#DBEAFE',
    200: '#BFDBFE',
    300: '#93C5FD',
    400: '#60A5FA',
    500: '#3B82F6',
    600: '#2563EB',
    700: '#1D4ED8',
    800: '#1E40AF',
    900: '#1E3A8A',
  },
};

const ABU_GELAP: PaletSkala = {
  50: '#0f1318',
  100: '#1b2129',
  200: '#2a313b',
  300: '#3a434e',
  400: '#6f7b88',
  500: '#8b95a1',
  600: '#a3adb8',
  700: '#c3cad2',
  800: '#d5dae0',
  900: '#e6e9ed',
};

export const SKALA_GELAP: SkalaWarna = {
  abu: ABU_GELAP,
  slate: { ...ABU_GELAP, 950: '#f1f3f5' },
  merah: {
    50: '#342026',
    100: '#452329',
    200: '#63292e',
    300: '#7a3236',
    400: '#f0726a',
    500: '#f0726a',
    600: '#f0726a',
    700: '#fca5a5',
    800: '#fca5a5',
    900: '#fecaca',
  },
  kuning: {
    50: '#342c1e',
    100: '#46371c',
    200: '#664a19',
    300: '#7d5a1a',
    400: '#f0a050',
    500: '#f08a2c',
    600: '#f08a2c',
    700: '#fcd34d',
    800: '#fcd34d',
    900: '#fde68a',
  },
  hijau: {
    50: '#14302e',
    100: '#143d36',
    200: '#135344',
    300: '#1a6b52',
    400: '#3fbf7f',
    500: '#3fbf7f',
    600: '#3fbf7f',
    700: '#6ee7b7',
    800: '#6ee7b7',
    900: '#a7f3d0',
  },
  biru: {
    50: '#1a293f',
    100: '#1d3150',
    200: '#233f6e',
    300: '#2f4f80',
    400: '#5b9cf5',
    500: '#5b9cf5',
    600: '#5b9cf5',
    700: '#93c5fd',
    800: '#93c5fd',
    900: '#bfdbfe',
  },
};
