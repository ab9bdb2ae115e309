import { fmtTetap } from '@/shared/util/angka';

import { hitungBebanBaris, isSatuFasa, kvaDariTegangan, positif, TEGANGAN_NOMINAL_FN } from './beban';
import { analisaUnbalance, type AnalisaUnbalance, type TingkatUnbalance } from './unbalance';

// The bands in this file are the analysis panel's own. They differ on purpose from the categories of the dashboards.

const TEGANGAN_NOMINAL_FF = 380;

type Angka = number | null;

export interface BacaanAnalisa {
  r?: Angka;
  s?: Angka;
  t?: Angka;
  n?: Angka;
  ff?: Angka;
  fn?: Angka;
  kapasitasKva?: Angka;
  /** The load, where the screen shows it already. Without one it is worked out from the readings. */
  sKva?: Angka;
  fasa?: Angka;
  /** Leaves the load and the voltages out of the analysis. */
  unbalanceOnly?: boolean;
}

export type Level = 'good' | 'warning' | 'bad';

export const LEVEL_UNBALANCE: Readonly<Record<TingkatUnbalance, Level>> = {
  seimbang: 'good',
  waspada: 'warning',
  tidak_seimbang: 'bad',
};

/** A deviation with one decimal: "+5.0" or "-3.2". */
export const fmtSelisih = (nilai: number) => `${nilai > 0 ? '+' : ''}${fmtTetap(nilai)}`;

export interface TeganganCheck {
  label: 'FF' | 'FN';
  actual: number;
  nominal: number;
  deviationPct: number;
  statusLevel: Level;
}

function checkTegangan(label: TeganganCheck['label'], actual: Angka | undefined, nominal: number): TeganganCheck[] {
  if (!positif(actual)) return [];
  const deviationPct = ((actual - nominal) / nominal) * 100;
  const besar = Math.abs(deviationPct);
  return [{ label, actual, nominal, deviationPct, statusLevel: besar < 5 ? 'good' : besar < 10 ? 'warning' : 'bad' }];
}

function teganganSaran({ label, actual, nominal, deviationPct, statusLevel }: TeganganCheck): string[] {
  if (statusLevel === 'good') return [];
  const arah = deviationPct > 0 ? 'lebih tinggi' : 'lebih rendah';
  const tindakan =
    statusLevel === 'warning'
      ? 'Masih dalam toleransi ±10% tapi > ±5% — pantau lebih ketat.'
      : 'Di luar toleransi ±10% SJMK — perlu koordinasi dgn operator sistem.';
  const terbaca = `Tegangan ${label} = ${fmtTetap(actual, 0)} V (${fmtSelisih(deviationPct)}%)`;
  return [`${terbaca} ${arah} dari nominal ${nominal} V. ${tindakan}`];
}

export interface BebanKapasitas {
  sKva: number;
  loadPct: number;
  statusLevel: Level;
  statusLabel: string;
  saran: string;
}

function klasifikasiBeban(sKva: number, kapasitas: number): BebanKapasitas {
  const loadPct = (sKva / kapasitas) * 100;
  const kelas = (statusLabel: string, statusLevel: Level, lanjutan: string) => {
    const saran = `${statusLevel === 'bad' ? '⚠ ' : ''}Beban ${fmtTetap(loadPct, 0)}% dari kapasitas — ${lanjutan}`;
    return { sKva, loadPct, statusLevel, statusLabel, saran };
  };
  if (loadPct < 20) {
    return kelas(
      'BEBAN RINGAN',
      'warning',
      'trafo bekerja jauh di bawah rating. Evaluasi apakah kapasitas trafo terlalu besar untuk beban aktual.',
    );
  }
  if (loadPct < 80) return kelas('NORMAL', 'good', 'dalam range optimal (20–80%). Tidak perlu tindakan.');
  if (loadPct < 100) {
    return kelas(
      'BEBAN TINGGI',
      'warning',
      `mendekati batas. Siapkan cadangan atau rencanakan uprating trafo (${kapasitas} kVA → ukuran lebih besar). Pantau ketat saat WBP.`,
    );
  }
  return kelas(
    'OVERLOAD',
    'bad',
    `melebihi rating trafo ${kapasitas} kVA. Risiko overheat & umur trafo turun. Segera pisahkan beban ke trafo lain atau tambah kapasitas.`,
  );
}

/**
 * The apparent power in kVA. With three phases a missing voltage counts as the nominal one; with fewer the power is
 * null.
 */
function dayaSemu(bacaan: BacaanAnalisa, unbalance: AnalisaUnbalance | null): number | null {
  if (isSatuFasa(bacaan.fasa)) return hitungBebanBaris(bacaan, bacaan)?.sKva ?? null;
  if (!unbalance) return null;
  const { avg } = unbalance;
  return kvaDariTegangan(bacaan.ff, bacaan.fn, avg, 3) ?? kvaDariTegangan(TEGANGAN_NOMINAL_FF, null, avg, 3);
}

export interface Analisa {
  unbalance: AnalisaUnbalance | null;
  /** A substation with fewer than three phases has current on R or S. */
  adaArusSatuFasa: boolean;
  tegangan: TeganganCheck[];
  kapasitas: BebanKapasitas | null;
  /** The worst of the levels of load, balance and voltage. */
  lencana: { level: Level; label: string };
  saran: string[];
}

function worstLevel(levels: readonly Level[]): Level {
  if (levels.includes('bad')) return 'bad';
  return levels.includes('warning') ? 'warning' : 'good';
}

function lencana(levels: readonly Level[], fasa: Angka | undefined): Analisa['lencana'] {
  const bad = isSatuFasa(fasa) ? 'PERLU TINDAKAN' : 'TIDAK SEIMBANG';
  const level = worstLevel(levels);
  return { level, label: { bad, warning: 'PERLU PANTAUAN', good: 'NORMAL' }[level] };
}

/** The analysis of one set of readings. Null when there are too few of them to say anything. */
export function analisaPengukuran(bacaan: BacaanAnalisa): Analisa | null {
  const { r, s, ff, fn, fasa, kapasitasKva, unbalanceOnly } = bacaan;
  const satuFasa = isSatuFasa(fasa);
  const unbalance = satuFasa ? null : analisaUnbalance(bacaan);
  const adaArusSatuFasa = satuFasa && (r ?? 0) + (s ?? 0) > 0;
  const tegangan = [
    ...(satuFasa ? [] : checkTegangan('FF', ff, TEGANGAN_NOMINAL_FF)),
    ...checkTegangan('FN', fn, TEGANGAN_NOMINAL_FN),
  ];
  if (!unbalance && !adaArusSatuFasa && tegangan.length === 0) return null;

  const levelArus = unbalance ? [LEVEL_UNBALANCE[unbalance.tingkat]] : [];
  if (unbalanceOnly) {
    return { unbalance, adaArusSatuFasa, tegangan: [], kapasitas: null, lencana: lencana(levelArus, fasa), saran: [] };
  }

  const sKva = bacaan.sKva ?? dayaSemu(bacaan, unbalance);
  const beban = positif(sKva) && positif(kapasitasKva) ? [klasifikasiBeban(sKva, kapasitasKva)] : [];
  return {
    unbalance,
    adaArusSatuFasa,
    tegangan,
    kapasitas: beban[0] ?? null,
    lencana: lencana([...levelArus, ...[...tegangan, ...beban].map(({ statusLevel }) => statusLevel)], fasa),
    saran: [...beban.map(({ saran }) => saran), ...(unbalance?.saran ?? []), ...tegangan.flatMap(teganganSaran)],
  };
}
