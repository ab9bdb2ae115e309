const WARNA_PEKERJAAN = new Map([
  ['ROW', '#059669'],
  ['KONSTRUKSI', '#2563EB'],
  ['INSPEKSI', '#EA580C'],
]);
const WARNA_LAIN = '#64748B';

/** Marks a kind of work on dots and bars, in both themes alike. */
export const warnaPekerjaan = (pekerjaan: string): string =>
  WARNA_PEKERJAAN.get(pekerjaan.trim().toUpperCase()) ?? WARNA_LAIN;
