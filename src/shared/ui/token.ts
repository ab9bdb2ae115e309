/** Design tokens that don't depend on the theme. Colours that do come from `useWarna`. */

export const brand = { primary: '#0066CC', primaryDark: '#0052A3', primaryLight: '#3D8FDD' } as const;

export const semantic = { success: '#16A34A', warning: '#F59E0B', danger: '#DC2626', info: '#2563EB' } as const;

export const lightNeutral = {
  background: '#FFFFFF',
  surface: '#F9FAFB',
  border: '#E5E7EB',
  text: '#111827',
  textMuted: '#6B7280',
  textInverse: '#FFFFFF',
} as const;

export const spacing = { xs: 4, sm: 6, md: 8, lg: 12, xl: 16, '2xl': 20, '3xl': 24 } as const;

export const radius = { none: 0, sm: 4, md: 8, lg: 12, xl: 16, full: 9999, pill: 9999 } as const;

/** The smallest target that a gloved finger hits. */
export const TARGET_SENTUH = 48;

/** Whoever taps something sooner after it came to lie there was on his way to something else, and hasn't read it. */
export const DIAM_MS = 400;

/** The steps of the type scale, of which `base` is the body size, and then the sizes between them by what they are for. */
export const fontSize = {
  xs: 12,
  base: 13,
  sm: 14,
  md: 16,
  lg: 18,
  xl: 20,
  '2xl': 24,
  '3xl': 32,
  /** The axis of a chart, or a mark on a photo. */
  axis: 9,
  badge: 10,
  rubric: 10.5,
  /** A unit behind its figure, or a time. */
  tiny: 11,
  hint: 11.5,
  /** A value in a dense table. */
  cell: 12.5,
  name: 13.5,
  lead: 15,
  heading: 17,
  /** A code that is typed digit by digit. */
  code: 28,
  /** The one figure that a card is about. */
  score: 40,
} as const;

export const colors = {
  bg: '#F3F4F6',
  card: lightNeutral.background,
  cardMuted: lightNeutral.surface,
  border: lightNeutral.border,
  borderStrong: '#D1D5DB',
  divider: '#F1F5F9',
  text: {
    primary: lightNeutral.text,
    secondary: '#4B5563',
    tertiary: lightNeutral.textMuted,
    muted: '#9CA3AF',
    inverse: lightNeutral.textInverse,
  },
  accent: {
    blue: brand.primary,
    blueMuted: '#EFF6FF',
    green: semantic.success,
    greenMuted: '#DCFCE7',
    red: semantic.danger,
    redMuted: '#FEE2E2',
    amber: '#D97706',
    amberMuted: '#FEF3C7',
  },
} as const;

export const statusPengajuan = {
  DRAFT: { bg: '#F3F4F6', fg: '#374151', dot: '#9CA3AF' },
  PENDING: { bg: '#FEF3C7', fg: '#92400E', dot: '#F59E0B' },
  REVISION: { bg: '#DBEAFE', fg: '#1E40AF', dot: '#3B82F6' },
  REJECT: { bg: '#FEE2E2', fg: '#991B1B', dot: '#DC2626' },
  CLOSED: { bg: '#DCFCE7', fg: '#166534', dot: '#16A34A' },
} as const;

/** The colours of a heat map, from no activity to the most. */
export const skalaKalender = ['#EBEDF0', '#9BE9A8', '#40C463', '#30A14E', '#216E39'] as const;
