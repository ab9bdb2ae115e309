import { TEMPAT_DI_SELATAN } from '@/config/wilayah-layanan';

import { foldCharacters, foldNumbers, isLongitude } from './folding';
import { isInBounds } from './wilayah';

export interface CoordinateHit {
  /** Decimal degrees, rounded to 6 decimals. */
  lat: number;
  lng: number;
  /** From 30 to 40; higher is surer. */
  score: number;
  /** High for a known notation, low for two numbers that merely fit. */
  confidence: 'high' | 'low';
  /** "-0.875000, 122.750000". */
  matchedText: string;
}

type Pair = readonly [lat: number, lng: number];

const LABEL_WORDS = /gps|coordinate|lat|long|location|maps|lintang|bujur/i;
const SOUTH_HINT_WORDS = new RegExp(['selatan', 'tengah', 'tenggara', ...TEMPAT_DI_SELATAN].join('|'), 'i');

const DECIMAL = String.raw`([+-]?\d{1,3}\.\d+)`;
const SHORT_DECIMAL = String.raw`([+-]?\d{1,3}\.\d{2,8})`;
const SEPARATORS = String.raw`[\s,;/|-]*`;
const DEGREES = String.raw`${DECIMAL}\s*[°º]?\s*`;
const VALUE = String.raw`\s*[:=]?\s*${DECIMAL}`;
const SEXAGESIMAL = String.raw`(\d{1,3})\s*[°º]\s*(\d{1,2}(?:\.\d+)?)\s*'\s*(?:(\d{1,2}(?:\.\d+)?)\s*"?)?\s*`;

/** The groups of a match; one that took no part is empty. */
type Groups = (index: number) => string;

function matches(text: string, pattern: RegExp): Groups[] {
  return [...text.matchAll(pattern)].map((match) => (index) => match[index] ?? '');
}

/** A latitude with its N, before or behind it. Folding may remove the letter, so this looks at the text as it was read. */
const NORTHERN = /\bN\s*\d{1,2}[.,]\d{2}|([.,](?=[OIl]*\d)[\dOIl]{2,}\s*[°º]?|['"`´‘’“”′″])\s*N\b/i;

const isSouthOrWest = (letter: string) => /[SW]/i.test(letter);
/** The letter alone decides the sign. */
const byLetter = (value: number | string, letter: string) => (isSouthOrWest(letter) ? -1 : 1) * Math.abs(Number(value));
/** S and W make the number negative, and so does its own minus sign. */
const signed = (value: string, letter: string) => (isSouthOrWest(letter) ? byLetter(value, letter) : Number(value));

const isLatitude = (degrees: number) => Math.abs(degrees) <= 12;

/** Of two numbers in either order, the smaller one is the latitude. */
function orient(a: number, b: number): Pair {
  return Math.abs(a) < Math.abs(b) ? [a, b] : [b, a];
}

/** The notations with decimal degrees, the most telling first. */
const NOTATIONS: readonly (readonly [RegExp, (group: Groups) => Pair])[] = [
  [
    new RegExp(`${DEGREES}([NS])${SEPARATORS}${DEGREES}([EW])`, 'gi'),
    (group) => [byLetter(group(1), group(2)), byLetter(group(3), group(4))],
  ],
  [
    new RegExp(`${DEGREES}([EW])${SEPARATORS}${DEGREES}([NS])`, 'gi'),
    (group) => [signed(group(3), group(4)), signed(group(1), group(2))],
  ],
  [
    new RegExp(`[Ll][il1]?ntang${VALUE}${SEPARATORS}[Bb]u[ji]?ur${VALUE}`, 'g'),
    (group) => [Number(group(1)), Number(group(2))],
  ],
  [
    new RegExp(`[Ll]at(?:itude)?${VALUE}${SEPARATORS}[Ll](?:on|ng|ong)(?:itude)?${VALUE}`, 'g'),
    (group) => [Number(group(1)), Number(group(2))],
  ],
  [
    new RegExp(String.raw`${SHORT_DECIMAL}[\s,;/|]+${SHORT_DECIMAL}`, 'g'),
    (group) => orient(Number(group(1)), Number(group(2))),
  ],
  [
    new RegExp(String.raw`${DECIMAL}\s*([NS])${SEPARATORS}${DECIMAL}\s*([EW])`, 'gi'),
    (group) => [signed(group(1), group(2)), signed(group(3), group(4))],
  ],
];

const DEGREES_MINUTES_SECONDS = new RegExp(`${SEXAGESIMAL}([NS])${SEPARATORS}${SEXAGESIMAL}([EW])`, 'gi');

function sexagesimalPairs(text: string): Pair[] {
  return matches(text, DEGREES_MINUTES_SECONDS).map((group) => {
    const from = (first: number) =>
      byLetter(
        Number(group(first)) + Number(group(first + 1)) / 60 + Number(group(first + 2)) / 3600,
        group(first + 3),
      );
    return [from(1), from(5)];
  });
}

const LOOSE_NUMBER = new RegExp(String.raw`([NS])?\s*${SHORT_DECIMAL}\s*([NSEW])?`, 'gi');

/** The last resort: each number with each of the next three. A stray dash is not trusted as a minus. */
function loosePairs(text: string): Pair[] {
  const numbers = matches(text, LOOSE_NUMBER).map((group) => byLetter(group(2), /S/i.test(group(1)) ? group(3) : ''));
  return numbers.flatMap((a, index) => numbers.slice(index + 1, index + 4).map((b) => orient(a, b)));
}

/** The pair, if it lies where the company works. A minus is easily lost, so without an N the south is tried too. */
const inServiceArea =
  (isNorthern: boolean) =>
  ([lat, lng]: Pair): Pair[] => {
    if (!isLatitude(lat) || !isLongitude(lng)) return [];
    if (isInBounds(lat, lng)) return [[lat, lng]];
    return lat > 0 && !isNorthern && isInBounds(-lat, lng) ? [[-lat, lng]] : [];
  };

/** The first coordinate in the recognised text of a stamp that lies in the company's area. Never throws. */
export function parseCoordinateWithScore(text: string | null | undefined): CoordinateHit | null {
  if (!text || text.trim().length < 3) return null;
  const characters = foldCharacters(text);
  const numbers = foldNumbers(characters);
  const isNorthern = NORTHERN.test(text);
  const accepted = inServiceArea(isNorthern);

  const inNotation = NOTATIONS.flatMap(([pattern, read]) => matches(numbers, pattern).map(read));
  const [sure] = [...inNotation, ...sexagesimalPairs(characters)].flatMap(accepted);
  const pair = sure ?? loosePairs(numbers).flatMap(accepted)[0];
  if (!pair) return null;

  const [lat, lng] = [pair[0].toFixed(6), pair[1].toFixed(6)];
  return {
    lat: pair[0] > 0 && !isNorthern && SOUTH_HINT_WORDS.test(text) ? -Number(lat) : Number(lat),
    lng: Number(lng),
    score: 30 + (sure ? 5 : 0) + (LABEL_WORDS.test(text) ? 5 : 0),
    confidence: sure ? 'high' : 'low',
    matchedText: `${lat}, ${lng}`,
  };
}

/**
 * Finds the coordinate in a text, and writes it like "-0.875000, 122.750000".
 * @public The app itself doesn't call it.
 */
export function parseCoordinate(text: string | null | undefined): string | null {
  const hit = parseCoordinateWithScore(text);
  return hit && `${hit.lat.toFixed(6)}, ${hit.lng.toFixed(6)}`;
}
