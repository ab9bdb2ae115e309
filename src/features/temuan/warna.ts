const ABU = '#6B7280';

const WARNA_STATUS_LAPORAN_EKSEKUSI: Readonly<Partial<Record<string, string>>> = {
  DRAFT: ABU,
  PENDING: '#CA8A04',
  REVISION: '#EA580C',
  REJECT: '#DC2626',
  CLOSED: '#16A34A',
  CANCELLED: ABU,
};

/** The colour of a report's status in the list of those that were made from a finding. */
export const warnaStatusLaporan = (status: string): string => WARNA_STATUS_LAPORAN_EKSEKUSI[status] ?? ABU;
