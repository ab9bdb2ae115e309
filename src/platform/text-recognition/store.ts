/** The cache in which a browser keeps the recogniser's large files. */
export const STORE = 'pengenal-teks';
