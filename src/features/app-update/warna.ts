/** On the accent fill of the force screen. */
export const WARNA_WAJIB = {
  cakram: 'rgba(255, 255, 255, 0.16)',
  kotak: 'rgba(0, 0, 0, 0.16)',
  teks: 'rgba(255, 255, 255, 0.92)',
  kaki: 'rgba(255, 255, 255, 0.8)',
};

/** The banner is dark in both themes. */
export const WARNA_BANNER = { latarTerang: '#111827', ikon: '#60A5FA', keterangan: '#CBD5E1' };
