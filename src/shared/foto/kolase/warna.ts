/** The collage looks the same in every theme. */
export const WARNA_KOLASE = {
  sela: '#FFFFFF',
  latar: '#000000',
  teks: '#FFFFFF',
  sebelum: '#EF4444',
  sesudah: '#10B981',
  batang: '#0066CC',
} as const;
