import { fold, type FoldingRule } from './folding';
import { groupsOf, highest } from './groups';

/** Both ends are accepted. */
export const METER_RANGE = {
  ampere: { min: 1, max: 1000, unit: 'A' },
  volt: { min: 100, max: 450, unit: 'V' },
} as const;

export type MeterKind = keyof typeof METER_RANGE;

export interface MeterReading {
  value: number;
  /** The digits as they were read. */
  raw: string;
  confidence: 'high' | 'medium' | 'low';
}

export interface MeterAgreement {
  locked: boolean;
  value: number | null;
  /** How many readings gave that value. */
  agreement: number;
}

/** A display's digits are made of seven bars, and are often taken for letters. */
const SEGMENTS: readonly FoldingRule[] = [
  [/[od]/gi, '0'],
  [/[li|]/gi, '1'],
  [/s/gi, '5'],
  [/b/gi, '8'],
  [/z/gi, '2'],
  [/t/gi, '7'],
  [/[qg]/gi, '9'],
  [/e/gi, '3'],
  // The unit ends its number. As a 4 it would make 454 of "45 A".
  [/(\d)\s*a\b(?![.,]\d)/gi, '$1;'],
  [/a/gi, '4'],
  [/,(\d{3})\b/g, '$1'],
  [/,/g, '.'],
  [/(\d)\s+(?=\d)/g, '$1'],
  [/\.{2,}/g, '.'],
];

const RANK = { low: 0, medium: 1, high: 2 } as const;

function readingOf(raw: string): MeterReading {
  return { value: Number(raw), raw, confidence: raw.includes('.') ? 'high' : raw.length >= 3 ? 'medium' : 'low' };
}

/** The surest of some readings; of equals, the first. */
export function surest(readings: readonly MeterReading[]): MeterReading | null {
  return highest(readings, ({ confidence }) => RANK[confidence]) ?? null;
}

/** The most plausible value in the recognised text of a display: one with decimals first, then the largest. */
export function parseMeterReading(text: string | null | undefined, kind: MeterKind): MeterReading | null {
  const { min, max } = METER_RANGE[kind];
  const numbers = fold(text ?? '', SEGMENTS).match(/\d{1,4}(?:\.\d{1,2})?/g) ?? [];
  // A digit by itself is more often a mark on the case than a value.
  const plausible = numbers.map(readingOf).filter(({ raw, value }) => raw.length > 1 && value >= min && value <= max);
  return surest(plausible.sort((a, b) => b.value - a.value));
}

/** Whether enough of the recent values are the same, at that many decimals. */
export function checkAgreement(values: readonly number[], minAgree = 3, decimals = 1): MeterAgreement {
  const groups = groupsOf(values, (value) => value.toFixed(decimals));
  const largest = highest(groups, ({ length }) => length);
  if (!largest) return { locked: false, value: null, agreement: 0 };
  const mean = largest.reduce((sum, value) => sum + value) / largest.length;
  return { locked: largest.length >= minAgree, value: Number(mean.toFixed(decimals)), agreement: largest.length };
}
