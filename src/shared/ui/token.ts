/** Design tokens that don't depend on the theme. Colours that do come from `useWarna`. */

export const brand = { primary: '#0066CC', primaryDark: '#0052A3', primaryLight: '#3D8FDD' } as const;

export const semantic = { success: '#16A34A', warning: '#F59E0B', danger: '#DC2626' } as const;

export const spacing = { xs: 4, sm: 6, md: 8, lg: 12, xl: 16, '2xl': 20, '3xl': 24 } as const;

export const radius = { sm: 4, md: 8, lg: 12, xl: 16, full: 9999 } as const;

/** The smallest target that a gloved finger hits. */
export const TARGET_SENTUH = 48;

/** The steps of the type scale, of which `base` is the body size, and then the sizes between them by what they are for. */
export const fontSize = {
  xs: 12,
  base: 13,
  sm: 14,
  md: 16,
  lg: 18,
  xl: 20,
  '2xl': 24,
  /** The axis of a chart, or a mark on a photo. */
  axis: 9,
  badge: 10,
  rubric: 10.5,
  /** A unit behind its figure, or a time. */
  tiny: 11,
  hint: 11.5,
  name: 13.5,
  lead: 15,
  heading: 17,
  /** A code that is typed digit by digit. */
  code: 28,
  /** The one figure that a card is about. */
  score: 40,
} as const;
