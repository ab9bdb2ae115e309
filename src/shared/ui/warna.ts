/** Colours that are the same in every theme: on photos, maps and solid fills. */
export const PUTIH = '#FFFFFF';
export const HITAM = '#000000';

/** Over the screen behind a dialog. */
export const TIRAI_DIALOG = 'rgba(0, 0, 0, 0.6)';

/** Under what floats over a map or a list. */
export const BAYANGAN_MENGAMBANG = '0 3px 12px rgba(0, 0, 0, 0.25)';

export const BAYANGAN_KENOP = '0 2px 2.5px rgba(0, 0, 0, 0.2)';

export const MERAH_HITUNGAN = '#DC2626';

/** On a solid fill that is too light for white text. */
export const TEKS_GELAP_DI_SOLID = '#0b1220';

/** The ground under the pole, and the insulator under voltage, which the word mark's "i" wears too. */
export const WARNA_LOGO = { tanah: '#00479A', menyala: '#FFB020' } as const;

/** The night picture behind the start and the login, and what stands on it. */
export const WARNA_MASUK = {
  latar: '#001A3D',
  tirai: ['rgba(0,26,61,0.20)', 'rgba(0,26,61,0.45)', 'rgba(0,16,40,0.85)'],
  cahayaLogo: '0 0 28px rgba(0, 136, 255, 0.5)',
  pesan: 'rgba(255, 255, 255, 0.72)',
  versi: 'rgba(255, 255, 255, 0.45)',
} as const;

export const KACA_GELAP = {
  panel: 'rgba(21, 26, 33, 0.84)',
  kilau: 'rgba(255, 255, 255, 0.09)',
  tepi: 'rgba(255, 255, 255, 0.12)',
  header: 'rgba(21, 26, 33, 0.92)',
  garisHeader: 'rgba(255, 255, 255, 0.10)',
};

export const KACA_TERANG = {
  panel: 'rgba(255, 255, 255, 0.86)',
  panelRingan: 'rgba(255, 255, 255, 0.96)',
  kilau: 'rgba(255, 255, 255, 0.55)',
  tepi: 'rgba(255, 255, 255, 0.75)',
  header: 'rgba(255, 255, 255, 0.92)',
  garisHeader: 'rgba(15, 23, 42, 0.12)',
};

/** Where the shine of glass ends. Plain "transparent" is black, and would grey the way there. */
export const KILAU_HABIS = 'rgba(255, 255, 255, 0)';
