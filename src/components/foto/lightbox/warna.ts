/** Photos are looked at on black, in every theme. */
export const WARNA_LIGHTBOX = {
  teksLembut: 'rgba(255, 255, 255, 0.78)',
  tombol: 'rgba(38, 38, 38, 0.72)',
  aksi: 'rgba(255, 255, 255, 0.16)',
  bahaya: '#FCA5A5',
  latarBahaya: 'rgba(220, 38, 38, 0.24)',
  pesan: 'rgba(0,0,0,0.75)',
  pesanGagal: 'rgba(185,28,28,0.9)',
  /** Keeps the texts legible over a bright photo. */
  tirai: 'rgba(0, 0, 0, 0.6)',
  bening: 'rgba(0, 0, 0, 0)',
  gambarKecil: 'rgba(255, 255, 255, 0.12)',
} as const;
