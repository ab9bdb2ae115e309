import { parseCoordinateWithScore, type CoordinateHit } from './coordinate-parser';
import { groupsOf, highest } from './groups';
import type { OcrConfidence } from './types';

const AGREEMENT_DECIMALS = 5;
const AGREEMENT_BONUS_PER_PASS = 8;
const AGREEMENT_BONUS_MAX = 24;

/** What one pass over a photo found. */
export interface OcrPassHit {
  hit: CoordinateHit;
  rawText: string;
  passLabel: string;
}

const linesOf = (text: string) =>
  text
    .split(/\r?\n/)
    .map((line) => line.trim())
    .filter(Boolean);

/** Tries each line, each two neighbours and the whole: a label may stand above its numbers, or a pair in two lines. */
export function tryParseMultiStrategy(text: string): CoordinateHit | null {
  const lines = linesOf(text);
  const neighbours = lines.slice(1).map((line, above) => `${lines[above]} ${line}`);
  const hits = [...lines, ...neighbours, lines.join(' ')].flatMap((part) => parseCoordinateWithScore(part) ?? []);
  return highest(hits, ({ score }) => score) ?? null;
}

export interface Agreement {
  best: OcrPassHit;
  /** The passes that read this point. */
  cluster: OcrPassHit[];
  bonus: number;
  totalClusters: number;
}

/** The point that most passes read; between equally many, the surer one. */
export function pickBestWithAgreement(hits: readonly OcrPassHit[]): Agreement | null {
  const clusters = groupsOf(hits, ({ hit }) => [hit.lat, hit.lng].map((n) => n.toFixed(AGREEMENT_DECIMALS)).join());
  const most = Math.max(...clusters.map(({ length }) => length));
  const largest = clusters.filter(({ length }) => length === most);
  const best = highest(largest.flat(), ({ hit }) => hit.score);
  if (!best) return null;
  return {
    best,
    cluster: largest.find((cluster) => cluster.includes(best))!,
    bonus: Math.min(AGREEMENT_BONUS_MAX, AGREEMENT_BONUS_PER_PASS * (most - 1)),
    totalClusters: clusters.length,
  };
}

export function classifyConfidence(score: number, agreementCount: number): OcrConfidence {
  if (score >= 40 || (score >= 30 && agreementCount >= 2)) return 'HIGH';
  return score >= 20 || agreementCount >= 2 ? 'MEDIUM' : 'LOW';
}

/** The first three lines that hold a digit. */
export function extractSnippet(text: string): string {
  const snippet = linesOf(text)
    .filter((line) => /\d/.test(line))
    .slice(0, 3)
    .join('\n');
  return snippet.length > 200 ? `${snippet.slice(0, 200)}…` : snippet;
}
