/** The public hosts that older photos of the register lie on. The app loads those as they are stored. */
export const ASAL_FOTO_AWAN: readonly string[] = [
  'https://firebasestorage.googleapis.com',
  'https://storage.googleapis.com',
];
