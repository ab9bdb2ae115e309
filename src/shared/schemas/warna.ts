import type { StatusGardu, StatusTemuan } from './status';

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
