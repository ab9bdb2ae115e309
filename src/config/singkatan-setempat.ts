/** Abbreviations of the service area's own places and feeders, which stay in capitals. Named with commas between. */
export const SINGKATAN_SETEMPAT: readonly string[] = (process.env.EXPO_PUBLIC_SINGKATAN_SETEMPAT ?? '')
  .toUpperCase()
  .split(/[\s,]+/)
  .filter(Boolean);
