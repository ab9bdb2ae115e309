/** The same in every scale, chart and label. */
export const WARNA_KELAS = {
  terburuk: '#DC2626',
  waspada: '#F97316',
  normal: '#16A34A',
  ringan: '#0EA5E9',
  tanpa: '#9CA3AF',
} as const;
