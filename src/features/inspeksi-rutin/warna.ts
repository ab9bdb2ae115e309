import { buatGaya } from '@/shared/ui/gaya';
import { teksBerwarnaGelap } from '@/shared/ui/kontras';

import type { KategoriCakupan } from './aturan/cakupan';
import type { TingkatUkur } from './aturan/ukur';
import type { StatusSesi } from './rekaman';

type WarnaTingkat = Readonly<Record<TingkatUkur, string>>;

export const WARNA_TINGKAT: WarnaTingkat = { NORMAL: '#059669', WASPADA: '#B45309', KRITIS: '#DC2626' };
const WARNA_TINGKAT_GELAP: WarnaTingkat = { NORMAL: '#3fbf7f', WASPADA: '#f0a050', KRITIS: '#f0726a' };

export const warnaTingkat = (tingkat: TingkatUkur, gelap: boolean): string =>
  (gelap ? WARNA_TINGKAT_GELAP : WARNA_TINGKAT)[tingkat];

/** On the map, where colours don't follow the theme. */
export const WARNA = { aksen: '#0066CC', baik: '#16A34A', temuan: '#DC2626', netral: '#64748B' } as const;

/** A line without a result, also on a dark map, and the words that say so. */
export const WARNA_GARIS_BELUM = '#111827';
export const WARNA_GARIS_BELUM_GELAP = '#E2E8F0';
export const WARNA_TEKS_BELUM = '#475569';

/** A substation that no result of the session names. */
export const WARNA_GARDU_BELUM = '#7C3AED';

/** The colours of patrols elsewhere. */
export const warnaInspeksi = buatGaya(({ aksen, aksenIsi, teksDiAksen, ok, bahaya, slate }) => ({
  aksen,
  aksenIsi,
  teksDiAksen,
  baik: ok,
  temuan: bahaya,
  netral: slate[500],
}));

const WARNA_STATUS_SESI: Readonly<Record<StatusSesi, string>> = {
  AKTIF: '#0066CC',
  SELESAI: '#15803D',
  DITUTUP_OTOMATIS: '#B45309',
  DIBATALKAN: '#64748B',
};

/** A status that isn't known has the colour of a cancelled session. */
export const warnaStatusSesi = (status: string): string =>
  WARNA_STATUS_SESI[status as StatusSesi] ?? WARNA_STATUS_SESI.DIBATALKAN;

/** How each class of a segment's age is written and coloured, wherever it shows. */
export const KATEGORI_UMUR: Readonly<Record<KategoriCakupan, { label: string; warna: string }>> = {
  DALAM_TARGET: { label: 'Dalam target', warna: '#059669' },
  JATUH_TEMPO: { label: 'Jatuh tempo', warna: '#D97706' },
  TERLAMBAT: { label: 'Terlambat', warna: '#DC2626' },
  BELUM_PERNAH: { label: 'Belum pernah', warna: '#64748B' },
};

type WarnaLencana = Readonly<{ fg: string; bg: string }>;

const DELEGASI: WarnaLencana = { fg: '#1D4ED8', bg: '#DBEAFE' };
const LAINNYA: WarnaLencana = { fg: '#475569', bg: '#E2E8F0' };

const WARNA_STATUS_TEMUAN_SESI: Readonly<Record<string, WarnaLencana>> = {
  OPEN: { fg: '#0369A1', bg: '#E0F2FE' },
  DELEGASI,
  ON_PROGRESS: DELEGASI,
  PENDING: { fg: '#B45309', bg: '#FEF3C7' },
  REVISION: { fg: '#C2410C', bg: '#FFEDD5' },
  CLOSED: { fg: '#047857', bg: '#D1FAE5' },
  REJECT: { fg: '#B91C1C', bg: '#FEE2E2' },
};

/** The badge of a finding's status. On a dark surface its background shines through. */
export function warnaStatusTemuanSesi(status: string, gelap: boolean): WarnaLencana {
  const warna = WARNA_STATUS_TEMUAN_SESI[status] ?? LAINNYA;
  return gelap ? { fg: teksBerwarnaGelap(warna.fg), bg: `${warna.fg}33` } : warna;
}

/** The statuses of the recap, which stand there as text without a dot. */
export const WARNA_STATUS_REKAP: Readonly<Record<StatusSesi, string>> = {
  AKTIF: '#0066CC',
  SELESAI: '#16A34A',
  DITUTUP_OTOMATIS: '#D97706',
  DIBATALKAN: '#6B7280',
};

export const warnaTemuanRekap = (gelap: boolean): string => (gelap ? '#fb923c' : '#C2410C');
