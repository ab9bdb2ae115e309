/** The same in both themes. As text they go through `teksBerwarnaTema`. */
export const WARNA_STATUS_LAPORAN = {
  DRAFT: '#9CA3AF',
  PENDING: '#EAB308',
  REVISION: '#F97316',
  REJECT: '#DC2626',
  CLOSED: '#16A34A',
} as const;

/** Darker than the status, since it colours a large figure. */
export const WARNA_KARTU_DRAFT = '#6B7280';
