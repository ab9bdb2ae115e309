/** The tiles of the rows, which are the same in both themes. */
export const WARNA_UBIN = {
  biru: { latar: '#EFF6FF', ikon: '#0066CC' },
  hijau: { latar: '#ECFDF5', ikon: '#059669' },
  kuning: { latar: '#FFFBEB', ikon: '#B45309' },
  merah: { latar: '#FEF2F2', ikon: '#DC2626' },
  ungu: { latar: '#F5F3FF', ikon: '#7C3AED' },
  jingga: { latar: '#FFF7ED', ikon: '#EA580C' },
  nila: { latar: '#EEF2FF', ikon: '#4F46E5' },
  kelabu: { latar: '#F1F5F9', ikon: '#64748B' },
};

export const WARNA_SELESAI = WARNA_UBIN.hijau.ikon;
export const WARNA_STATUS_UPDATE = WARNA_UBIN.ungu.ikon;
