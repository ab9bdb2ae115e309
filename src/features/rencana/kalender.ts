import { akhirBulan, awalBulan, awalMinggu, geserBulan, nomorHari, tambahHari } from '@/shared/util/hari-teks';
import { BULAN_PENDEK, NAMA_BULAN } from '@/shared/util/wita';

/** The calendar's days are texts "YYYY-MM-DD", and its weeks begin on Monday. */
const HARI = ['Senin', 'Selasa', 'Rabu', 'Kamis', 'Jumat', 'Sabtu', 'Minggu'];
export const NAMA_HARI = HARI.map((nama) => nama.slice(0, 3));

/** Monday is 0. The first day of 1970 was a Thursday. */
const hariKe = (tanggal: string) => (((nomorHari(tanggal) + 3) % 7) + 7) % 7;
const nomor = (tanggal: string) => Number(tanggal.slice(8, 10));
const bulanDari = (tanggal: string) => Number(tanggal.slice(5, 7)) - 1;
const tahun = (tanggal: string) => tanggal.slice(0, 4);
const bulanPendek = (tanggal: string) => BULAN_PENDEK[bulanDari(tanggal)]!;

export const akhirPekan = (tanggal: string): boolean => hariKe(tanggal) >= 5;
export const sebulan = (a: string, b: string): boolean => a.slice(0, 7) === b.slice(0, 7);

export const namaHariPenuh = (tanggal: string): string => HARI[hariKe(tanggal)]!;
export const labelBulan = (tanggal: string): string => `${NAMA_BULAN[bulanDari(tanggal)]} ${tahun(tanggal)}`;
/** "5 Maret 2026" */
export const tanggalPanjang = (tanggal: string): string => `${nomor(tanggal)} ${labelBulan(tanggal)}`;
/** "Sen, 17 Agu" */
export const tanggalRingkas = (tanggal: string): string =>
  `${NAMA_HARI[hariKe(tanggal)]}, ${nomor(tanggal)} ${bulanPendek(tanggal)}`;

/** "5 – 11 Januari 2026". Month and year stand once where both ends share them. */
export function labelMinggu(senin: string): string {
  const minggu = tambahHari(senin, 6);
  if (sebulan(senin, minggu)) return `${nomor(senin)} – ${tanggalPanjang(minggu)}`;
  const awal = `${nomor(senin)} ${bulanPendek(senin)}`;
  const akhir = `${nomor(minggu)} ${bulanPendek(minggu)} ${tahun(minggu)}`;
  return `${tahun(senin) === tahun(minggu) ? awal : `${awal} ${tahun(senin)}`} – ${akhir}`;
}

const deretHari = (dari: string, banyak: number): string[] =>
  Array.from({ length: banyak }, (_, ke) => tambahHari(dari, ke));

/** The whole weeks that a month touches. */
export function petakBulan(tanggal: string): string[] {
  const pertama = awalMinggu(awalBulan(tanggal));
  const terakhir = tambahHari(awalMinggu(akhirBulan(tanggal)), 6);
  return deretHari(pertama, nomorHari(terakhir) - nomorHari(pertama) + 1);
}

export const petakMinggu = (tanggal: string): string[] => deretHari(awalMinggu(tanggal), 7);

export const TAMPILAN = ['bulan', 'minggu', 'hari'] as const;
export type Tampilan = (typeof TAMPILAN)[number];

export interface Kalender {
  tampilan: Tampilan;
  /** Any day of the month that is shown. */
  bulan: string;
  /** The day whose plans are listed. */
  hari: string;
  /** Today. */
  hariIni: string;
}

export const kalenderAwal = (hariIni: string): Kalender => ({
  tampilan: 'bulan',
  bulan: hariIni,
  hari: hariIni,
  hariIni,
});

export const keHariIni = (kalender: Kalender): Kalender => ({
  ...kalender,
  bulan: kalender.hariIni,
  hari: kalender.hariIni,
});

/** After midnight. Who was looking at today goes on with the new day. */
export function hariBerganti(kalender: Kalender, hariIni: string): Kalender {
  const baru = { ...kalender, hariIni };
  return kalender.hari === kalender.hariIni ? keHariIni(baru) : baru;
}

/** Chooses a day and shows its month. */
export const pilihHari = (kalender: Kalender, hari: string): Kalender => ({
  ...kalender,
  hari,
  bulan: sebulan(hari, kalender.bulan) ? kalender.bulan : hari,
});

function gantiBulan(kalender: Kalender, langkah: number): Kalender {
  const bulan = geserBulan(kalender.bulan, langkah);
  return { ...kalender, bulan, hari: sebulan(bulan, kalender.hariIni) ? kalender.hariIni : bulan };
}

/** One month, week or day back (-1) or on (1). */
export function geser(kalender: Kalender, langkah: -1 | 1): Kalender {
  switch (kalender.tampilan) {
    case 'bulan':
      return gantiBulan(kalender, langkah);
    case 'minggu':
      return pilihHari(kalender, tambahHari(kalender.hari, 7 * langkah));
    case 'hari':
      return pilihHari(kalender, tambahHari(kalender.hari, langkah));
    default:
      return kalender.tampilan satisfies never;
  }
}

export function judulKalender({ tampilan, bulan, hari }: Kalender): string {
  if (tampilan === 'bulan') return labelBulan(bulan);
  return tampilan === 'minggu' ? labelMinggu(awalMinggu(hari)) : tanggalPanjang(hari);
}

/** The days to ask for: the shown weeks of the month, and the chosen day's week, which may lie outside them. */
export function jendelaKalender({ bulan, hari }: Kalender): { from: string; to: string } {
  const [petak, minggu] = [petakBulan(bulan), petakMinggu(hari)];
  const [awal, akhir] = [petak[0]!, petak.at(-1)!];
  return {
    from: minggu[0]! < awal ? minggu[0]! : awal,
    to: minggu[6]! > akhir ? minggu[6]! : akhir,
  };
}
