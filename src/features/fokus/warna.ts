import { buatGaya } from '@/shared/ui/gaya';
import { teksBerwarnaTema } from '@/shared/ui/kontras';
import type { Palet } from '@/shared/ui/palet';

import type { KelasAntrean } from './antrean/susun';

/** The colours of the focus mode, as the light theme draws them. Dots and markers keep them in both. */
export const WARNA_FOKUS = {
  merah: '#DC2626',
  amber: '#B45309',
  amberTitik: '#D97706',
  biru: '#0066CC',
  ungu: '#7C3AED',
  abu: '#64748B',
  abuGaris: '#94A3B8',
  hijau: '#15803D',
  teks: '#0F172A',
  redup: '#475569',
  garis: '#E2E8F0',
} as const;
export type WarnaFokus = keyof typeof WARNA_FOKUS;

/** The text of a finding's state: small letters need more contrast than a marker. */
export const UNGU_TEMUAN = '#6D28D9';

/** The screen's colours for texts and icons, by theme. */
export const warnaFokusTema = buatGaya((palet): Record<WarnaFokus, string> => ({
  merah: palet.bahaya,
  amber: palet.kuning[700],
  amberTitik: palet.kuning[600],
  biru: palet.aksen,
  ungu: palet.gelap ? teksBerwarnaTema(WARNA_FOKUS.ungu, true) : WARNA_FOKUS.ungu,
  abu: palet.slate[500],
  abuGaris: palet.slate[400],
  hijau: palet.hijau[700],
  teks: palet.slate[900],
  redup: palet.slate[600],
  garis: palet.slate[200],
}));

const NAMA_WARNA = new Map(Object.entries(WARNA_FOKUS).map(([nama, warna]) => [warna as string, nama as WarnaFokus]));

/** The colour in which a state is written: one of `WARNA_FOKUS` as its theme has it, or any other made readable. */
export function warnaKeadaanTema(warna: string, palet: Palet): string {
  const nama = NAMA_WARNA.get(warna);
  if (!nama) return teksBerwarnaTema(warna, palet.gelap);
  return palet.gelap ? warnaFokusTema(palet)[nama] : warna;
}

export interface NadaFokus {
  /** The state's text. */
  utama: string;
  /** The dot, and the marker on the map. */
  titik: string;
  /** The row's ground. */
  latar: string;
}

const { merah, amber, amberTitik, biru, ungu, abu, abuGaris } = WARNA_FOKUS;

const NADA_BIASA: NadaFokus = { utama: biru, titik: biru, latar: '#F5F9FE' };
const NADA_TENANG: NadaFokus = { utama: abu, titik: abuGaris, latar: '#F8FAFC' };
/** The colours of an item whose report was refused, whatever its class is. */
export const NADA_GAGAL: NadaFokus = { utama: merah, titik: merah, latar: '#FFFBFB' };

export const NADA_ANTREAN: Readonly<Record<KelasAntrean, NadaFokus>> = {
  dikerjakan: NADA_BIASA,
  terlambat: NADA_GAGAL,
  hariIni: { utama: amber, titik: amberTitik, latar: '#FFFBF3' },
  lainnya: NADA_BIASA,
  temuanOpen: NADA_TENANG,
  draf: { utama: ungu, titik: ungu, latar: '#FAF7FF' },
  antre: NADA_TENANG,
};

/** What only the screen's own surfaces have. */
export const warnaPermukaanFokus = buatGaya((palet) =>
  palet.gelap
    ? {
        layar: palet.kanvas,
        pilihan: 'rgba(90, 162, 239, 0.16)',
        garisSaring: 'rgba(90, 162, 239, 0.45)',
        toast: palet.okIsi,
        disorot: palet.aksenTint,
        garisKedua: palet.aksenGaris,
        ajakan: palet.aksenTint,
        pudar: 'rgba(21, 26, 33, 0)',
      }
    : {
        layar: '#ECEFEA',
        pilihan: 'rgba(0, 102, 204, 0.10)',
        garisSaring: 'rgba(0, 102, 204, 0.45)',
        toast: palet.hijau[700],
        disorot: '#F5F9FE',
        garisKedua: '#BFD3EA',
        ajakan: '#E6F0FA',
        pudar: 'rgba(255, 255, 255, 0)',
      },
);

/** Under everything that floats over the map. */
export const BAYANGAN_FOKUS = '0 4px 12px rgba(15, 23, 42, 0.14)';
export const BAYANGAN_LEMBAR = '0 -4px 16px rgba(15, 23, 42, 0.12)';

/** Behind the tick of the message that a report was saved. */
export const LENCANA_TOAST = 'rgba(255, 255, 255, 0.22)';

/** Under the chosen tab of the sheet. */
export const BAYANGAN_TAB = '0 1px 3px rgba(0, 0, 0, 0.12)';

/** The rows of the menu's group about the focus mode. */
export const IDENTITAS_FOKUS = {
  workOrder: { color: '#4338CA', bg: '#EEF2FF' },
  pengaturan: { color: '#475569', bg: '#F1F5F9' },
  matikan: { color: merah, bg: '#FEF2F2' },
} as const;
