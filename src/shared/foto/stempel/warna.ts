/** The stamp looks the same in every theme. */
export const WARNA_STEMPEL = {
  latar: '#000000',
  panel: ['rgba(0, 0, 0, 0.25)', 'rgba(0, 0, 0, 0)'],
  teks: '#F1F5F9',
  koordinat: '#E2E8F0',
  merek: '#94A3B8',
  bayangan: 'rgba(0, 0, 0, 0.9)',
  peta: '#E5E7EB',
  tepiPeta: 'rgba(255, 255, 255, 0.2)',
  petaKosong: 'rgba(100, 116, 139, 0.32)',
  tepiPetaKosong: 'rgba(255, 255, 255, 0.28)',
  pin: '#64748B',
  titik: '#DC2626',
  tepiTitik: '#FFFFFF',
  atribusi: '#334155',
  latarAtribusi: 'rgba(255, 255, 255, 0.7)',
} as const;
