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
export type KategoriTemuan = (typeof KATEGORI_TEMUAN)[number];

export const STATUS_GARDU = ['draft', 'pending', 'verified', 'rejected'] as const;
export type StatusGardu = (typeof STATUS_GARDU)[number];

export const STATUS_OPERASI = ['operasi', 'siaga', 'padam', 'dismantle'] as const;
export type StatusOperasi = (typeof STATUS_OPERASI)[number];

/** Records may carry any status text, so callers bring a colour for those that aren't listed. */
type WarnaStatus<Status extends string> = Readonly<Record<Status, string> & Partial<Record<string, string>>>;

export const STATUS_TEMUAN_COLOR: WarnaStatus<StatusTemuan> = {
  OPEN: '#3B82F6',
  DELEGASI: '#8B5CF6',
  ON_PROGRESS: '#8B5CF6',
  PENDING: '#EAB308',
  REVISION: '#F97316',
  CLOSED: '#16A34A',
  REJECT: '#DC2626',
  CANCELLED: '#6B7280',
};

export const STATUS_GARDU_COLOR: WarnaStatus<StatusGardu> = {
  draft: '#9CA3AF',
  pending: '#F59E0B',
  verified: '#16A34A',
  rejected: '#DC2626',
};
