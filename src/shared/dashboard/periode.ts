import { awalMinggu, bagianHari, fmtYmd, tambahHari, type BagianHari } from '@/shared/util/hari';
import { BULAN_PENDEK, NAMA_BULAN, tulisTanggal } from '@/shared/util/wita';

export const PERIOD_OPTIONS = [
  { key: 'HARI_INI', label: 'Hari Ini' },
  { key: 'KEMARIN', label: 'Kemarin' },
  { key: 'MINGGU_INI', label: 'Minggu Ini' },
  { key: 'BULAN_INI', label: 'Bulan Ini' },
  { key: 'BULAN_LALU', label: 'Bulan Lalu' },
  { key: '3_BULAN', label: '3 Bulan Terakhir' },
  { key: 'TAHUN_INI', label: 'Tahun Ini' },
  { key: '2_TAHUN', label: '2 Tahun' },
  { key: 'SEMUA', label: 'Semua Periode' },
] as const;

export type PeriodOption = (typeof PERIOD_OPTIONS)[number];
export type PeriodKey = PeriodOption['key'] | 'CUSTOM';

/** Days of the phone's own calendar, both included. Without them there is no limit. */
export interface PeriodRange {
  from?: string;
  to?: string;
}

/** Whether a day, written "YYYY-MM-DD", lies in a range. */
export const dalamRentang = (hari: string, { from, to }: PeriodRange): boolean =>
  (!from || hari >= from) && (!to || hari <= to);

/** A range that was picked on the calendar. An empty text is a missing end. */
export type RentangHari = Required<PeriodRange>;

/** What a user has chosen. The custom range is kept while another period holds. */
export interface PilihanPeriode {
  key: PeriodKey;
  kustom: RentangHari;
}

/** Where the home screen keeps its period. */
export const PERIOD_KEY_STORE = 'dorirur.home.period';
export const PERIOD_CUSTOM_STORE = 'dorirur.home.periodCustom';

const rentang = (dari: Date, sampai: Date): RentangHari => ({ from: fmtYmd(dari), to: fmtYmd(sampai) });

/** Whole months. January is 0, and months beyond the year's ends run over into its neighbours. */
export function rentangBulan(tahun: number, pertama: number, terakhir = pertama): RentangHari {
  return rentang(new Date(tahun, pertama, 1), new Date(tahun, terakhir + 1, 0));
}

/** The days that a period covers. A custom range is passed on as it is. */
export function periodRange(key: PeriodKey, kustom?: PeriodRange | null, sekarang = new Date()): PeriodRange {
  const tahun = sekarang.getFullYear();
  const bulan = sekarang.getMonth();
  switch (key) {
    case 'SEMUA':
      return {};
    case 'CUSTOM':
      return kustom ? { from: kustom.from, to: kustom.to } : {};
    case 'HARI_INI':
      return rentang(sekarang, sekarang);
    case 'KEMARIN':
      return rentang(tambahHari(sekarang, -1), tambahHari(sekarang, -1));
    case 'MINGGU_INI':
      return rentang(awalMinggu(sekarang), tambahHari(awalMinggu(sekarang), 6));
    case 'BULAN_INI':
      return rentangBulan(tahun, bulan);
    case 'BULAN_LALU':
      return rentangBulan(tahun, bulan - 1);
    case '3_BULAN':
      return rentangBulan(tahun, bulan - 2, bulan);
    case '2_TAHUN':
      return rentangBulan(tahun, -12, 11);
    // A stored key that this version doesn't know gives the current year too.
    case 'TAHUN_INI':
    default:
      return rentangBulan(tahun, 0, 11);
  }
}

/** Where a custom range starts out: the first of this month until today. */
export function rentangKustomAwal(sekarang = new Date()): RentangHari {
  return rentang(new Date(sekarang.getFullYear(), sekarang.getMonth(), 1), sekarang);
}

const namaBulan = ({ bulan }: BagianHari) => BULAN_PENDEK[bulan - 1] ?? '';

/** "3–9 Agu" and the like, without repeating what both ends share. Two different years are always named. */
function teksHari(awal: BagianHari, akhir: BagianHari, akhiranTahun: string): string {
  const dari = `${awal.hari} ${namaBulan(awal)}`;
  const sampai = `${akhir.hari} ${namaBulan(akhir)}`;
  if (awal.tahun !== akhir.tahun) return `${dari} ${awal.tahun} – ${sampai} ${akhir.tahun}`;
  if (awal.bulan !== akhir.bulan) return `${dari} – ${sampai}${akhiranTahun}`;
  return awal.hari === akhir.hari ? `${dari}${akhiranTahun}` : `${awal.hari}–${sampai}${akhiranTahun}`;
}

function teksBulanPenuh(awal: BagianHari, akhir: BagianHari): string {
  const setahun = awal.tahun === akhir.tahun;
  if (awal.bulan === 1 && akhir.bulan === 12) return setahun ? `${awal.tahun}` : `${awal.tahun}–${akhir.tahun}`;
  if (!setahun) return `${namaBulan(awal)} ${awal.tahun} – ${namaBulan(akhir)} ${akhir.tahun}`;
  const bulan = awal.bulan === akhir.bulan ? namaBulan(awal) : `${namaBulan(awal)}–${namaBulan(akhir)}`;
  return `${bulan} ${awal.tahun}`;
}

/** A range as short as it can be said: "4–10 Agu", "Jun–Agu 2025", "2024–2025". */
export function ringkasRentang({ from, to }: PeriodRange, sekarang = new Date()): string {
  if (!from || !to) return 'Semua data';
  const awal = bagianHari(from);
  const akhir = bagianHari(to);
  if (!awal || !akhir) return `${from} – ${to}`;
  const bulanPenuh = awal.hari === 1 && akhir.hari === new Date(akhir.tahun, akhir.bulan, 0).getDate();
  if (bulanPenuh) return teksBulanPenuh(awal, akhir);
  return teksHari(awal, akhir, awal.tahun === sekarang.getFullYear() ? '' : ` ${awal.tahun}`);
}

/** A range by its days, always with the year: "3–9 Agu 2025". */
export function formatRangeLabel({ from, to }: RentangHari): string {
  const awal = bagianHari(from);
  const akhir = bagianHari(to);
  return awal && akhir ? teksHari(awal, akhir, ` ${awal.tahun}`) : `${from} – ${to}`;
}

/** "5 Ags 2025". Only here August is "Ags". What isn't a day comes back as it is. */
export function formatDateShort(teks: string): string {
  return tulisTanggal(teks)?.replace('Agu', 'Ags') ?? teks;
}

/** What the header of a list calls its period: "Bulan Ini · Agustus 2025". */
export function labelPeriode(key: PeriodKey, kustom: RentangHari, sekarang = new Date()): string {
  if (key === 'CUSTOM') return formatRangeLabel(kustom);
  const label = PERIOD_OPTIONS.find((opsi) => opsi.key === key)?.label ?? '';
  if (key === 'BULAN_INI') return `${label} · ${NAMA_BULAN[sekarang.getMonth()]} ${sekarang.getFullYear()}`;
  return key === 'TAHUN_INI' ? `${label} · ${sekarang.getFullYear()}` : label;
}

/** The same, for a list that begins with two years and names them: "2 Tahun · 2025–2026". */
export function labelPeriodeDuaTahun(key: PeriodKey, kustom: RentangHari, sekarang = new Date()): string {
  const label = labelPeriode(key, kustom, sekarang);
  const tahun = sekarang.getFullYear();
  return key === '2_TAHUN' ? `${label} · ${tahun - 1}–${tahun}` : label;
}

/** Only the period's name, for use within a sentence: "bulan ini". */
export const namaPeriode = (label: string): string => label.replace(/ · .*/, '').toLowerCase();

/** The short label of a period for its button: "Agu 2025". */
export function ringkasLabelPeriode(label: string): string {
  const akhir = label.slice(label.lastIndexOf('·') + 1).trim();
  return NAMA_BULAN.reduce((teks, nama) => teks.replace(nama, nama.slice(0, 3)), akhir);
}
