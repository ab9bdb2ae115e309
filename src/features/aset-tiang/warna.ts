/** The colour of each category on maps and in legends. */
export const WARNA_TIANG_KATEGORI = { JTM: '#0F172A', JTR: '#94A3B8' };

export const warnaTiang = (kategori: string): string =>
  kategori === 'JTR' ? WARNA_TIANG_KATEGORI.JTR : WARNA_TIANG_KATEGORI.JTM;
