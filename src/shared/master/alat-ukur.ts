/** The measuring instruments' names. The server also gives them as category to the items that it makes of measurements. */
export const NAMA_ALAT_UKUR = { THERMOVISION: 'Thermovision', PD: 'Partial Discharge' } as const;
