/*
 * Scores a substation from 0 to 100. healthIndex picks at most one day and one night measurement,
 * komponenUkur turns them into a score per measure, and komponenTemuan scores the open findings.
 * The weighted mean of what could be scored is then capped by the weakest component. Missing
 * values travel as NaN until komponenUkur drops them, so they never count as zero.
 */
import { type State } from '../../core/state';
import { HARI, tanggalWita } from '../../demo/waktu';
import { terbaruDulu } from '../laporan/baca';
import { type Laporan } from '../laporan/laporan';
import { adalahTerbuka } from '../temuan/temuan';
import { type Gardu } from './gardu';

/**
 * The weights add up to 100, so the sum of those that were scored reads as a percentage of
 * completeness.
 */
const BOBOT = { beban: 30, keseimbangan: 20, tegangan: 20, netral: 15, temuan: 15 };
const JENDELA_HARI = 183;
const POTONGAN_TEMUAN: Partial<Record<string, number>> = { P0: 70, P1: 40, P2: 20, P3: 10 };

/**
 * The limits belong to the better class: 80 is BAIK, 79 CUKUP.
 */
function kategori(skor: number | null) {
  if (skor === null) return null;
  return skor >= 80 ? 'BAIK' : skor >= 60 ? 'CUKUP' : skor >= 40 ? 'BURUK' : 'KRITIS';
}

/** 100 up to the good value, 0 from the bad one on, and a straight line between them. */
const skala = (nilai: number, baik: number, buruk: number) =>
  Math.round(100 * Math.min(1, Math.max(0, (buruk - nilai) / (buruk - baik))));

/**
 * Number(null) would be 0 and pass for a measured zero, so a missing field becomes NaN instead.
 */
const angka = (laporan: Laporan, medan: string) => Number(laporan[medan] ?? NaN);
const rataFasa = (laporan: Laporan) => (angka(laporan, 'r') + angka(laporan, 's') + angka(laporan, 't')) / 3;

/**
 * The mean deviation of the phases from their average, in percent: 90, 100 and 110 deviate by 20
 * together, and 20 / 300 is 6.7 %. Three zeros give NaN, which counts as no data.
 */
export function unbalance(laporan: Laporan): number {
  const rata = rataFasa(laporan);
  return (
    (['r', 's', 't'].reduce((jumlah, fasa) => jumlah + Math.abs(angka(laporan, fasa) - rata), 0) / (3 * rata)) * 100
  );
}

interface Ukuran {
  kunci: keyof typeof BOBOT;
  label: string;
  /** Stands before the percentage in the explanation. */
  sebutan: string;
  persen: (laporan: Laporan, gardu: Gardu) => number;
  /**
   * The two must differ, since skala divides by their distance.
   */
  batas: [baik: number, buruk: number];
  /** It counts only as far as it lasts by day and by night, and needs three phases. */
  menetap?: true;
}

const UKURAN: Ukuran[] = [
  {
    kunci: 'beban',
    label: 'Pembebanan',
    sebutan: 'Beban tertinggi',
    // 140 on a capacity of 160 is 87.5 %, halfway between 60 and 115, and scores 50. An unknown
    // capacity gives NaN.
    persen: (laporan, { kapasitas }) => (angka(laporan, 'kvaTotal') / (kapasitas ?? NaN)) * 100,
    batas: [60, 115],
  },
  {
    kunci: 'keseimbangan',
    label: 'Keseimbangan beban',
    sebutan: 'Unbalance',
    persen: unbalance,
    batas: [5, 35],
    menetap: true,
  },
  {
    kunci: 'tegangan',
    label: 'Tegangan',
    sebutan: 'Deviasi terburuk',
    // Too high and too low count alike: 198 deviates by 10 % and scores 33.
    persen: (laporan) => (Math.abs(angka(laporan, 'fn') - 220) / 220) * 100,
    batas: [2, 14],
  },
  {
    kunci: 'netral',
    label: 'Arus netral',
    sebutan: 'Arus netral',
    persen: (laporan) => (angka(laporan, 'n') / rataFasa(laporan)) * 100,
    batas: [50, 120],
    menetap: true,
  },
];

/**
 * Values are sorted upwards; a lasting measure takes the lowest, the others the highest. An
 * unbalance of 30 % by day and 10 % by night counts as 10 %, and scores 83. With one measurement,
 * that one decides. An unknown number of phases is taken as three.
 */
function komponenUkur({ kunci, label, sebutan, persen, batas, menetap }: Ukuran, gardu: Gardu, dipakai: Laporan[]) {
  const berlaku = !menetap || (gardu.fasa ?? 3) >= 3;
  const terukur = dipakai
    .map((laporan) => ({ tanggal: laporan.tanggal, nilai: persen(laporan, gardu) }))
    .filter(({ nilai }) => berlaku && Number.isFinite(nilai))
    .sort((a, b) => a.nilai - b.nilai);
  const data = terukur.at(menetap ? 0 : -1);
  const tanpaData = berlaku ? 'Belum ada data.' : 'Hanya untuk gardu 3 fasa.';
  return {
    kunci,
    label,
    berlaku,
    skor: data ? skala(data.nilai, ...batas) : null,
    rincian: data ? `${sebutan} ${Math.round(data.nilai)} %` : tanpaData,
    tanggal: data?.tanggal,
  };
}

function komponenTemuan(state: State, gardu: Gardu) {
  const terbuka = [...state.temuan.values()].filter((satu) => satu.asetGarduId === gardu.id && adalahTerbuka(satu));
  // Each item of a finding costs points, not each finding: a P0 and a P2 leave 100 - 70 - 20 = 10.
  // An item without a listed priority costs 10.
  const potongan = terbuka.flatMap(({ items }) => items.map(({ prioritas }) => POTONGAN_TEMUAN[prioritas ?? ''] ?? 10));
  return {
    kunci: 'temuan' as const,
    label: 'Temuan terbuka',
    berlaku: true,
    skor: Math.max(0, 100 - potongan.reduce((a, b) => a + b, 0)),
    rincian: terbuka.length > 0 ? `${terbuka.length} temuan belum selesai` : 'Tidak ada temuan terbuka',
  };
}

/** Scores a substation by its newest approved day and night measurements of the last half year, and its open findings. */
export function healthIndex(state: State, gardu: Gardu, sekarang: number) {
  // Dates are compared as texts, which works for year-month-day. The first day of the window still
  // counts.
  const sejak = tanggalWita(sekarang - JENDELA_HARI * HARI);
  const disetujui = [...state.laporan['pengukuran-gardu'].values()]
    .filter(
      ({ kodeGardu, status, tanggal }) => kodeGardu === gardu.kodeGardu && status === 'CLOSED' && tanggal >= sejak,
    )
    .sort((a, b) => terbaruDulu(a.tanggal, b.tanggal));
  // The list is sorted newest first, so find gives the newest of each time of day, or undefined.
  const [siang, malam] = ['Siang', 'Malam'].map((waktu) => disetujui.find((satu) => satu.waktu === waktu));
  const dipakai = [siang, malam].filter((satu) => satu !== undefined);

  const komponen = [...UKURAN.map((satu) => komponenUkur(satu, gardu, dipakai)), komponenTemuan(state, gardu)].map(
    (satu) => ({ ...satu, bobot: BOBOT[satu.kunci], kategori: kategori(satu.skor) }),
  );
  // A component without a score leaves the mean instead of pulling it down as 0. The findings
  // always have a score, so this list is never empty and the division below never meets a zero.
  const dinilai = komponen.flatMap(({ kunci, skor, bobot }) => (skor === null ? [] : [{ kunci, skor, bobot }]));
  const kelengkapan = dinilai.reduce((jumlah, { bobot }) => jumlah + bobot, 0);
  // Scores of 50 with weight 30 and 100 with weight 15 give 3000 / 45, rounded to 67 below.
  const rata = dinilai.reduce((jumlah, { skor, bobot }) => jumlah + skor * bobot, 0) / kelengkapan;
  // The neutral current counts in the mean but cannot trigger the cap.
  const terlemah = Math.min(...dinilai.filter(({ kunci }) => kunci !== 'netral').map(({ skor }) => skor));
  // The caps lie just below class limits: a weakest score of 15 holds the total at 39, KRITIS, and
  // one of 30 at 59, BURUK, however good the rest is.
  const batas = terlemah < 20 ? 39 : terlemah < 40 ? 59 : 100;
  // Without a measurement there is no total, even though the findings were scored.
  const skor = dipakai.length > 0 ? Math.min(batas, Math.round(rata)) : null;

  const sumber = (laporan?: Laporan) => (laporan ? { idLaporan: laporan.idLaporan, tanggal: laporan.tanggal } : null);
  // With exactly one measurement, the note names the time of day that is missing. With none or
  // both there is no note.
  return {
    skor,
    kategori: kategori(skor),
    kelengkapan,
    sejak,
    bobot: BOBOT,
    komponen,
    keterangan: dipakai.length === 1 ? [`Belum ada pengukuran ${siang ? 'Malam' : 'Siang'} yang disetujui.`] : [],
    pengukuran: { siang: sumber(siang), malam: sumber(malam) },
  };
}
