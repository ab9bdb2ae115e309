/** Begins every query of the feeder book, and names its copies on the phone. */
export const QK_BUKU_PENYULANG = 'buku-penyulang-hp';
