/** The substations on the map that the form opens. */
export const WARNA_PETA_GARDU = '#7C3AED';

/** The colours of an inspection's result. */
export const WARNA_STATUS = { BAIK: '#15803D', TEMUAN: '#B45309', DIBATALKAN: '#64748B' } as const;
export const WARNA_SUSULAN = WARNA_STATUS.TEMUAN;
export const WARNA_TIDAK_ADA = WARNA_STATUS.DIBATALKAN;
