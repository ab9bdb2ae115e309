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

/** Where to stand in the demo: in the town of most accounts, on the feeder that is patrolled today. */
export const POSISI_DEMO: Titik = [-0.979, 122.752];

/**
 * An invented region around the middle of the app's first map. It lies on a real coast of the WITA zone, so that real
 * maps show land under most of it too.
 */
export const DAFTAR_ULP: readonly Ulp[] = [
  {
    up3: 'Lawaro',
    ulp: 'Lawaro Kota',
    kode: 'LWK',
    subUlp: ['Lawaro Utara', 'Lawaro Pesisir'],
    pusat: [-0.975, 122.75],
    penyulang: ['Anggrek', 'Cempaka', 'Kenanga', 'Melati', 'Seroja'],
  },
  {
    up3: 'Lawaro',
    ulp: 'Tompeha',
    kode: 'TPH',
    subUlp: ['Tompeha Barat', 'Tompeha Timur'],
    pusat: [-0.94, 122.93],
    penyulang: ['Cendana', 'Eboni', 'Meranti', 'Lontar'],
  },
  {
    up3: 'Lawaro',
    ulp: 'Batulengi',
    kode: 'BTL',
    subUlp: [],
    pusat: [-0.9, 123.12],
    penyulang: ['Bakau', 'Enau', 'Pinus'],
  },
  {
    up3: 'Mandiga',
    ulp: 'Mandiga',
    kode: 'MDG',
    subUlp: ['Mandiga Hulu', 'Mandiga Hilir'],
    pusat: [-1.03, 122.46],
    penyulang: ['Maleo', 'Rangkong', 'Nuri', 'Elang'],
  },
  {
    up3: 'Mandiga',
    ulp: 'Salupande',
    kode: 'SLP',
    subUlp: [],
    pusat: [-1.18, 122.45],
    penyulang: ['Merpati', 'Kutilang', 'Punai'],
  },
  {
    up3: 'Mandiga',
    ulp: 'Wolibu',
    kode: 'WLB',
    subUlp: [],
    pusat: [-1.32, 122.36],
    penyulang: ['Bangau', 'Camar', 'Gelatik'],
  },
];
