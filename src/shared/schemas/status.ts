/** In the order in which the list of findings offers them as filters. */
export const STATUS_TEMUAN = [
  'OPEN',
  'DELEGASI',
  'ON_PROGRESS',
  'PENDING',
  'REVISION',
  'CLOSED',
  'REJECT',
  'CANCELLED',
] as const;
export type StatusTemuan = (typeof STATUS_TEMUAN)[number];

export const KATEGORI_TEMUAN = ['VEGETASI', 'NON_VEGETASI'] as const;

export const STATUS_GARDU = ['draft', 'pending', 'verified', 'rejected'] as const;
export type StatusGardu = (typeof STATUS_GARDU)[number];

/** @public The app itself doesn't call it. */
export const STATUS_OPERASI = ['operasi', 'siaga', 'padam', 'dismantle'] as const;
