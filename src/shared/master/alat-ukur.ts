/** The measuring instruments' names. The server also gives them as category to the items that it makes of measurements. */
export const NAMA_ALAT_UKUR = { THERMOVISION: 'Thermovision', PD: 'Partial Discharge' } as const;

/** Whether a finding's item stands for a measurement. Lists that people edit leave such items out. */
export const itemOtomatisTier = (kategori: string | null | undefined): boolean =>
  Object.values<string>(NAMA_ALAT_UKUR).includes(kategori ?? '');
