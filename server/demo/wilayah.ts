/** Latitude and longitude in decimal degrees. */
export type Titik = [latitude: number, longitude: number];

export interface Ulp {
  up3: string;
  ulp: string;
  /** The prefix of its substation codes and report numbers. */
  kode: string;
  subUlp: string[];
  pusat: Titik;
  penyulang: string[];
}

/** An invented region. It lies on a real coast of the WITA zone, so that real maps show land under it too. */
export const DAFTAR_ULP: readonly Ulp[] = [
  {
    up3: 'Lawaro',
    ulp: 'Lawaro Kota',
    kode: 'LWK',
    subUlp: ['Lawaro Utara', 'Lawaro Pesisir'],
    pusat: [-0.875, 122.75],
    penyulang: ['Anggrek', 'Cempaka', 'Kenanga', 'Melati', 'Seroja'],
  },
  {
    up3: 'Lawaro',
    ulp: 'Tompeha',
    kode: 'TPH',
    subUlp: ['Tompeha Barat', 'Tompeha Timur'],
    pusat: [-0.875, 122.93],
    penyulang: ['Cendana', 'Eboni', 'Meranti', 'Lontar'],
  },
  {
    up3: 'Lawaro',
    ulp: 'Batulengi',
    kode: 'BTL',
    subUlp: [],
    pusat: [-0.86, 123.12],
    penyulang: ['Bakau', 'Enau', 'Pinus'],
  },
  {
    up3: 'Mandiga',
    ulp: 'Mandiga',
    kode: 'MDG',
    subUlp: ['Mandiga Hulu', 'Mandiga Hilir'],
    pusat: [-1.03, 122.41],
    penyulang: ['Maleo', 'Rangkong', 'Nuri', 'Elang'],
  },
  {
    up3: 'Mandiga',
    ulp: 'Salupande',
    kode: 'SLP',
    subUlp: [],
    pusat: [-1.18, 122.35],
    penyulang: ['Merpati', 'Kutilang', 'Punai'],
  },
  {
    up3: 'Mandiga',
    ulp: 'Wolibu',
    kode: 'WLB',
    subUlp: [],
    pusat: [-1.31, 122.25],
    penyulang: ['Bangau', 'Camar', 'Gelatik'],
  },
];
