/** The colour of each category on maps and in legends. */
export const WARNA_TIANG_KATEGORI = { JTM: '#0F172A', JTR: '#94A3B8' };

export const warnaTiang = (kategori: string): string =>
  kategori === 'JTR' ? WARNA_TIANG_KATEGORI.JTR : WARNA_TIANG_KATEGORI.JTM;

/** The colour of a category beside texts. On a dark surface the poles of the medium voltage would vanish. */
export const warnaKategoriTema = (kategori: string, gelap: boolean): string =>
  gelap && kategori !== 'JTR' ? '#E2E8F0' : warnaTiang(kategori);

export const WARNA_BELUM_DIPAKAI = '#6B7280';
