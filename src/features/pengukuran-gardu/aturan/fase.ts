import { terukur } from '@/features/gardu/aturan/unbalance';
import { bacaAngkaUtuh, fmtTetap } from '@/shared/util/angka';
import { angkaAtauNull } from '@/shared/util/nilai';
import { teksTerisi } from '@/shared/util/teks';

/** The six readings of one measurement. Values, photos and messages always come in this order. */
export const FASE_KEYS = ['r', 's', 't', 'n', 'ff', 'fn'] as const;
export type Fase = (typeof FASE_KEYS)[number];

interface FaseUkur {
  /** In forms and their messages. */
  label: string;
  /** On the photos of a stored report. */
  labelSingkat: string;
  satuan: 'A' | 'V';
  /** Of a voltage, in V. Both bounds are allowed. */
  tegangan?: { nominal: number; min: number; max: number };
}

export const SPEK_UKUR: Readonly<Record<Fase, FaseUkur>> = {
  r: { label: 'Fasa R', labelSingkat: 'Fasa R', satuan: 'A' },
  s: { label: 'Fasa S', labelSingkat: 'Fasa S', satuan: 'A' },
  t: { label: 'Fasa T', labelSingkat: 'Fasa T', satuan: 'A' },
  n: { label: 'Netral (N)', labelSingkat: 'Netral (N)', satuan: 'A' },
  ff: {
    label: 'Fasa-Fasa (FF)',
    labelSingkat: 'Fasa-Fasa',
    satuan: 'V',
    tegangan: { nominal: 380, min: 300, max: 450 },
  },
  fn: {
    label: 'Fasa-Netral (FN)',
    labelSingkat: 'Fasa-Netral',
    satuan: 'V',
    tegangan: { nominal: 220, min: 100, max: 288 },
  },
};

/** The readings that only a three-phase substation has. */
const KUNCI_TIGA_FASA: readonly Fase[] = ['s', 't', 'ff'];

const FIELD_SATU_FASA = FASE_KEYS.filter((fase) => !KUNCI_TIGA_FASA.includes(fase));

/** The readings that a form shows. Each of them needs its photo. */
export const faseDiukur = (satuFasa: boolean): readonly Fase[] => (satuFasa ? FIELD_SATU_FASA : FASE_KEYS);

/** The currents or the voltages among these readings. */
export const faseBersatuan = (satuan: FaseUkur['satuan'], daftar: readonly Fase[] = FASE_KEYS): Fase[] =>
  daftar.filter((fase) => SPEK_UKUR[fase].satuan === satuan);

/** The readings as they were typed. */
export type NilaiSisi = Readonly<Record<Fase, string>>;

export type BacaanUkur = Record<Fase, number | null>;

type Baris = Partial<Record<Fase, unknown>>;

export function perFase<Isi>(isi: (fase: Fase) => Isi): Record<Fase, Isi> {
  return { r: isi('r'), s: isi('s'), t: isi('t'), n: isi('n'), ff: isi('ff'), fn: isi('fn') };
}

export const nilaiKosong: NilaiSisi = perFase(() => '');

/** Of what was typed. Null is a blank text, and NaN one that isn't a number: that is refused also where a blank one isn't. */
export const bacaNilai = (nilai: NilaiSisi): BacaanUkur =>
  perFase((fase) => (nilai[fase].trim() === '' ? null : (bacaAngkaUtuh(nilai[fase]) ?? NaN)));

/** The readings of a stored report or direction. Only finite numbers count. */
export const bacaanDari = (baris: Baris): BacaanUkur => perFase((fase) => angkaAtauNull(baris[fase]));

/** The same as texts, to be edited. */
export const nilaiDari = (baris: Baris): NilaiSisi => perFase((fase) => String(angkaAtauNull(baris[fase]) ?? ''));

/** The texts that a draft has stored. Anything else counts as empty. */
export function nilaiDariDraf(teks: (fase: Fase) => unknown): NilaiSisi {
  return perFase((fase) => teksTerisi(teks(fase)) ?? '');
}

export const adaNilai = (nilai: NilaiSisi): boolean => FASE_KEYS.some((fase) => nilai[fase].trim() !== '');

/** What a form shows of the readings for a single-phase substation. */
export const tanpaTigaFasa = (nilai: NilaiSisi): NilaiSisi =>
  perFase((fase) => (KUNCI_TIGA_FASA.includes(fase) ? '' : nilai[fase]));

/** The message for a voltage that is out of bounds: "FF harus antara…". Null for any other reading. */
export function alasanRentang(fase: Fase, volt: number, nama = fase.toUpperCase()): string | null {
  const { tegangan } = SPEK_UKUR[fase];
  if (!tegangan || (volt >= tegangan.min && volt <= tegangan.max)) return null;
  return `${nama} harus antara ${tegangan.min}–${tegangan.max} V (input: ${volt} V)`;
}

/** A reading on a card: a whole number as it is, any other with so many decimals, and a dash for none. */
export function fmtUkur(nilai: number | null | undefined, desimal = 1): string {
  if (!terukur(nilai)) return '—';
  return Number.isInteger(nilai) ? String(nilai) : fmtTetap(nilai, desimal);
}
