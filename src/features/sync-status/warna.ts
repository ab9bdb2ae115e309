/** The first-sync screen stands on the night picture of the login, in every theme. */
export const WARNA_GERBANG = {
  jalan: '#60A5FA',
  siap: '#4ADE80',
  tertahan: '#FBBF24',
  gagal: '#F87171',
  kartu: 'rgba(8, 22, 48, 0.72)',
  garis: 'rgba(255, 255, 255, 0.14)',
  teks: 'rgba(255, 255, 255, 0.8)',
  ikon: 'rgba(255, 255, 255, 0.55)',
} as const;
