import { awalMinggu, fmtYmd, keTanggal } from '@/shared/util/hari';
import { ingat } from '@/shared/util/ingat';
import { labelNilai } from '@/shared/util/teks';
import { BULAN_PENDEK } from '@/shared/util/wita';

/**
 * The key of a day is "YYYY-MM-DD", that of a week its Monday's, that of a month "YYYY-MM". A record's day is the first
 * ten characters of its date text, never converted to another zone.
 */
export type SatuanWaktu = 'hari' | 'minggu' | 'bulan';

/** A chosen bar or cell as a filter value: "hari:2025-03-05", or with a row, "minggu:2025-03-03@UNIT A". */
export type KunciWaktu = string;

/** The row that stands for all rows. */
export const BARIS_TOTAL = 'Total';

type Teks = string | null | undefined;

// Thousands of records share a few hundred days, so each day is parsed once.
const kunciSehari = ingat((hari: string): Record<SatuanWaktu, string> | null => {
  const tanggal = keTanggal(hari);
  return tanggal && { hari: fmtYmd(tanggal), minggu: fmtYmd(awalMinggu(tanggal)), bulan: fmtYmd(tanggal).slice(0, 7) };
});

/** The key of the day, week or month that holds a date. */
export function kunciWaktu(tanggal: string, satuan: SatuanWaktu): string | null {
  return kunciSehari(tanggal.slice(0, 10))?.[satuan] ?? null;
}

/** The row of a heat map that a unit's name belongs to. */
export function labelBaris(nama: Teks): string {
  return labelNilai(nama?.toUpperCase());
}

export function enkodeWaktu(satuan: SatuanWaktu, kunci: string, baris?: Teks): KunciWaktu {
  return baris ? `${satuan}:${kunci}@${baris}` : `${satuan}:${kunci}`;
}

/** Remembers its answers, since a filter asks about the same value once for every record. */
export const dekodeWaktu = ingat(
  (nilai: KunciWaktu): Readonly<{ satuan: SatuanWaktu; kunci: string; baris: string | null }> => {
    // A unit's name may itself hold an "@".
    const [kepala = '', ...baris] = nilai.split('@');
    const [satuan, kunci = ''] = kepala.split(':');
    return {
      satuan: satuan === 'hari' || satuan === 'minggu' ? satuan : 'bulan',
      kunci,
      baris: baris.join('@') || null,
    };
  },
);

/** Whether a record with this date and unit lies in the chosen bar or cell. */
export function cocokWaktu(nilai: KunciWaktu, tanggal: Teks, unit?: Teks): boolean {
  const { satuan, kunci, baris } = dekodeWaktu(nilai);
  if (!tanggal || kunciWaktu(tanggal, satuan) !== kunci) return false;
  return !baris || baris === BARIS_TOTAL || labelBaris(unit) === baris;
}

const namaBulan = (kunci: string) => BULAN_PENDEK[Number(kunci.slice(5, 7)) - 1] ?? '';
const hariBulan = (kunci: string) => Number(kunci.slice(8, 10));

/** "5 Mar" for a day, "Mar 2025" for a month. */
export function labelTanggal(kunci: string): string {
  return kunci.length > 7 ? `${hariBulan(kunci)} ${namaBulan(kunci)}` : `${namaBulan(kunci)} ${kunci.slice(0, 4)}`;
}

export function labelSel(kunci: string, satuan: SatuanWaktu): string {
  return satuan === 'minggu' ? `Minggu ${labelTanggal(kunci)}` : labelTanggal(kunci);
}

/** What the chip of a filter value says: "Minggu 3 Mar · UNIT A". */
export function teksWaktu(nilai: KunciWaktu): string {
  const { satuan, kunci, baris } = dekodeWaktu(nilai);
  return baris && baris !== BARIS_TOTAL ? `${labelSel(kunci, satuan)} · ${baris}` : labelSel(kunci, satuan);
}

/** What stands under a column of a heat map. The more columns there are, the more of them get nothing. */
export function labelKolom(kunci: string, satuan: SatuanWaktu, { index, jumlah }: { index: number; jumlah: number }) {
  switch (satuan) {
    case 'hari': {
      const langkah = jumlah > 16 ? 5 : jumlah > 8 ? 2 : 1;
      const hari = hariBulan(kunci);
      return hari === 1 || hari % langkah === 0 ? String(hari) : '';
    }
    case 'minggu':
      return index === 0 || hariBulan(kunci) <= 7 ? namaBulan(kunci) : '';
    case 'bulan': {
      const langkah = jumlah > 12 ? 3 : jumlah > 6 ? 2 : 1;
      return (Number(kunci.slice(5, 7)) - 1) % langkah === 0 ? namaBulan(kunci) : '';
    }
    default:
      return satuan satisfies never;
  }
}
