export type Adegan =
  | 'pohon'
  | 'pangkas'
  | 'tebang'
  | 'batang'
  | 'kolase-pangkas'
  | 'kolase-tebang'
  | 'tiang'
  | 'tiang-rusak'
  | 'tiang-kerja'
  | 'gardu'
  | 'gardu-kotor'
  | 'trafo'
  | 'nameplate'
  | 'phbtr'
  | 'ampere'
  | 'volt';

/** The address of a drawn photo. Photos of one owner show the same place. */
export const fotoDemo = (pemilik: string, adegan: Adegan, nomor = 1) => `/foto/${pemilik}/${adegan}-${nomor}.jpg`;
