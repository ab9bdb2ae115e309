import { sedangDiperiksa } from '@/shared/laporan/alur';
import { tanpaGalatHitung } from '@/shared/util/angka';
import { bagiPer } from '@/shared/util/bagi';
import { ingatDengan } from '@/shared/util/ingat';
import { naik } from '@/shared/util/urutan';

export const TEGANGAN_NOMINAL_FN = 220;

const AKAR_TIGA = Math.sqrt(3);

type Angka = number | null | undefined;

/** A number, or the text of one in a form. A blank text counts as 0, so a blank total must be given as null. */
type Terukur = Angka | string;

export type WaktuUkur = 'Siang' | 'Malam';

/** Currents in A, voltages between phases (ff) and to the neutral (fn) in V. */
export interface BarisUkur {
  r?: Terukur;
  s?: Terukur;
  t?: Terukur;
  ff?: Terukur;
  fn?: Terukur;
  kvaTotal?: Terukur;
  asetGarduId?: string | null;
  kodeGardu?: string | null;
  status?: string | null;
  tanggal?: string | null;
  waktu?: string | null;
}

export interface GarduUkur {
  id?: string;
  kodeGardu?: string | null;
  fasa?: Angka;
  /** In kVA. */
  kapasitas?: Angka;
}

/** The figures of one measurement. */
export interface BebanBaris {
  kodeGardu: string;
  tanggal: string | null;
  waktu: WaktuUkur | null;
  /** The highest phase current. */
  iPeak: number;
  /** The load current. */
  iAvg: number;
  sKva: number | null;
  pctLoad: number | null;
  pctUnbalance: number | null;
  vFN: number | null;
  pctDeviasiFN: number | null;
}

/** The form of a substation's code by which measurements are matched to substations. */
export const kunciKodeGardu = (kode: string | null | undefined) => (kode ?? '').trim().toUpperCase();

export const positif = (nilai: unknown): nilai is number =>
  typeof nilai === 'number' && Number.isFinite(nilai) && nilai > 0;

/** The number of phases. A substation without one counts as three-phase. */
export const jumlahFasa = (fasa: Angka) => (positif(fasa) ? fasa : 3);

export const isSatuFasa = (fasa: Angka) => jumlahFasa(fasa) < 3;

/** A finite number from whatever reads as one, else null. */
export function bacaTerukur(nilai: unknown): number | null {
  const angka = Number(nilai ?? NaN);
  return Number.isFinite(angka) ? angka : null;
}

export function normalkanWaktu(nilai: unknown): WaktuUkur | null {
  const teks = typeof nilai === 'string' ? nilai.trim().toLowerCase() : '';
  if (teks === 'siang') return 'Siang';
  return teks === 'malam' ? 'Malam' : null;
}

/** The mean of three phases. With fewer, the currents are those of one winding and add up. */
export function arusBeban(r: number, s: number, t: number, fasa: number): number {
  return fasa >= 3 ? (r + s + t) / 3 : r + s + t;
}

export interface TeganganDipakai {
  jenis: 'FF' | 'FN';
  volt: number;
}

/** The voltage that the power is worked out from: FF before FN with three phases, FN before FF with fewer. */
export function teganganDipakai(ff: unknown, fn: unknown, fasa: Angka): TeganganDipakai | null {
  const antarFasa = positif(ff) ? ({ jenis: 'FF', volt: ff } as const) : null;
  const keNetral = positif(fn) ? ({ jenis: 'FN', volt: fn } as const) : null;
  return (fasa ?? 0) >= 3 ? (antarFasa ?? keNetral) : (keNetral ?? antarFasa);
}

/** The apparent power in kVA. The phase count is taken as given: callers make 3 of a missing one. */
export function kvaDariTegangan(ff: unknown, fn: unknown, arus: number, fasa: Angka): number | null {
  const tegangan = teganganDipakai(ff, fn, fasa);
  if (!tegangan || !(arus > 0)) return null;
  const faktorTigaFasa = tegangan.jenis === 'FF' ? AKAR_TIGA : 3;
  return (((fasa ?? 0) >= 3 ? faktorTigaFasa : 1) * tegangan.volt * arus) / 1000;
}

/** The mean deviation of the phases from their mean, in percent of it. Null unless the mean is above 0. */
export function persenUnbalance(r: number, s: number, t: number): number | null {
  const rata = (r + s + t) / 3;
  const simpangan = Math.abs(r - rata) + Math.abs(s - rata) + Math.abs(t - rata);
  // Currents with decimals that are exactly 10 or 20 percent apart must not slip into the next class.
  return rata > 0 ? tanpaGalatHitung((simpangan / (3 * rata)) * 100) : null;
}

/**
 * Null for a row without any current. A missing phase counts as 0, and a report's own total holds over the voltages.
 */
export function hitungBebanBaris(row: BarisUkur, gardu: GarduUkur): BebanBaris | null {
  const r = bacaTerukur(row.r) ?? 0;
  const s = bacaTerukur(row.s) ?? 0;
  const t = bacaTerukur(row.t) ?? 0;
  if (r === 0 && s === 0 && t === 0) return null;

  const fasa = jumlahFasa(gardu.fasa);
  const iAvg = arusBeban(r, s, t, fasa);
  const vFN = bacaTerukur(row.fn);
  const sKva = bacaTerukur(row.kvaTotal) ?? kvaDariTegangan(bacaTerukur(row.ff), vFN, iAvg, fasa);
  return {
    kodeGardu: kunciKodeGardu(gardu.kodeGardu || row.kodeGardu),
    tanggal: row.tanggal ?? null,
    waktu: normalkanWaktu(row.waktu),
    iPeak: Math.max(r, s, t),
    iAvg,
    sKva,
    pctLoad: sKva !== null && positif(gardu.kapasitas) ? (sKva / gardu.kapasitas) * 100 : null,
    pctUnbalance: fasa >= 3 ? persenUnbalance(r, s, t) : null,
    vFN,
    pctDeviasiFN: positif(vFN) ? ((vFN - TEGANGAN_NOMINAL_FN) / TEGANGAN_NOMINAL_FN) * 100 : null,
  };
}

/** A register of thousands changes by one row at a time. */
const bebanBaris = ingatDengan(hitungBebanBaris);

/** Sorts by day, newest first and rows without one last. */
export function terbaruDulu(a: Pick<BebanBaris, 'tanggal'>, b: Pick<BebanBaris, 'tanggal'>): number {
  return naik(b.tanggal ?? '', a.tanggal ?? '');
}

/**
 * The measurement that stands for a substation, of a list that is newest first: the newest by day against the newest by
 * night, not the highest ever. Those without a time count only when there is neither.
 */
export function pilihPuncakSebenarnya<Beban extends Pick<BebanBaris, 'waktu' | 'iPeak'>>(
  daftar: readonly Beban[],
): Beban | null {
  const terbaru = (['Siang', 'Malam'] as const).flatMap((waktu) => daftar.find((satu) => satu.waktu === waktu) ?? []);
  const calon = terbaru.length > 0 ? terbaru : daftar;
  return calon.reduce<Beban | null>((puncak, satu) => (puncak && puncak.iPeak >= satu.iPeak ? puncak : satu), null);
}

/** Whether a report's figures make a load: it waits for its approval, or has it. An absurd reading was sent back. */
export const berlaku = ({ status }: Pick<BarisUkur, 'status'>) =>
  !status || sedangDiperiksa(status) || status.toUpperCase() === 'CLOSED';

/**
 * Finds the substation that a report names. The report's code decides where it names none, or one that isn't in the register any
 * more: the office may correct the code of a substation.
 */
export function pencariGardu<Gardu extends GarduUkur>(register: readonly Gardu[]) {
  const perId = new Map(register.map((gardu) => [gardu.id, gardu]));
  const perKode = new Map(register.map((gardu) => [kunciKodeGardu(gardu.kodeGardu), gardu]));
  perKode.delete('');
  return ({ asetGarduId, kodeGardu }: Pick<BarisUkur, 'asetGarduId' | 'kodeGardu'>): Gardu | undefined =>
    (asetGarduId ? perId.get(asetGarduId) : undefined) ?? perKode.get(kunciKodeGardu(kodeGardu));
}

/** Tells substations apart. Two units may have given the same code, so it counts only where there is no id. */
const kunciGardu = ({ id, kodeGardu }: GarduUkur) => id || kunciKodeGardu(kodeGardu);

export type PuncakPerGardu = ReadonlyMap<string, BebanBaris>;

/** The peak of each substation that has one. `puncakGardu` finds it there. */
export function bebanPuncakPerGardu(rows: readonly BarisUkur[], register: readonly GarduUkur[]): PuncakPerGardu {
  const cariGardu = pencariGardu(register);
  const semuaBeban = rows.flatMap((row) => {
    const gardu = berlaku(row) ? cariGardu(row) : undefined;
    const beban = gardu?.kodeGardu && bebanBaris(row, gardu);
    return beban ? { kunci: kunciGardu(gardu), beban } : [];
  });
  const perGardu = bagiPer(semuaBeban, ({ kunci }) => kunci);
  return new Map(
    [...perGardu].map(([kunci, milik]) => {
      const beban = milik.map((satu) => satu.beban).sort(terbaruDulu);
      return [kunci, pilihPuncakSebenarnya(beban)!];
    }),
  );
}

export const puncakGardu = (puncak: PuncakPerGardu, gardu: GarduUkur): BebanBaris | undefined =>
  puncak.get(kunciGardu(gardu));
