const WARNA_JENIS = new Map([
  ['GI', '#6d28d9'],
  ['GH', '#0e7490'],
  ['KUBIKEL', '#64748b'],
  ['LBS', '#1d4ed8'],
  ['RECLOSER', '#dc2626'],
  ['FCO', '#d97706'],
  ['FPI', '#059669'],
]);
const WARNA_STATUS_OPERASI = new Map([
  ['OPERASI', '#16A34A'],
  ['RUSAK', '#DC2626'],
  ['TIDAK_OPERASI', '#D97706'],
]);

export const warnaJenis = (jenis: string): string => WARNA_JENIS.get(jenis) ?? '#334155';
export const warnaStatus = (status: string): string => WARNA_STATUS_OPERASI.get(status) ?? '#64748B';
