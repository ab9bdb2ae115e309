// Undoes what a recogniser typically gets wrong in a stamp. Each rule runs once over the whole text and works on what
// the ones before it left, so their order matters.

export type FoldingRule = readonly [pattern: RegExp, replacement: string];

export function fold(text: string, rules: readonly FoldingRule[]): string {
  return rules.reduce((folded, [pattern, replacement]) => folded.replace(pattern, replacement), text);
}

const DASH = String.raw`[-\u2010-\u2015\u2212\uFF0D_~]`;

const CHARACTERS: readonly FoldingRule[] = [
  // These two also act inside words: the rules below see "L0ng" and "W1TA".
  [/[Oo]/g, '0'],
  [/[Il]/g, '1'],
  // The "S" that ends a latitude, read as 5. A latitude with a minus has no "S", so its last 5 is a digit.
  [new RegExp(String.raw`(?<!${DASH}\s*\d{1,2}[.,]\d*)5[.,]\s*(1[0-4]\d)\s*[.,]?\s*(\d+)`, 'g'), 'S $1.$2'],
  [new RegExp(DASH, 'g'), '-'],
  [/[\u2018\u2019`\u00B4\u2032]/g, "'"],
  [/[\u201C\u201D\u00AB\u00BB\u2033]/g, '"'],
  [/(\d),(\d)/g, '$1.$2'],
  [/(\d)\.\s+(\d)/g, '$1.$2'],
];

const BROKEN_NUMBERS: readonly FoldingRule[] = [
  [/(\d):(\d)/g, '$1.$2'],
  // Twice, since a digit between two such letters belongs to the first match.
  [/(\d)[a-z](\d)/gi, '$1$2'],
  [/(\d)[a-z](\d)/gi, '$1$2'],
  [/(\d)[a-z](?=[\sNSEW,;/|.-]|$)/gi, '$1'],
  [/[a-z](\d{1,3}\.\d)/gi, '$1'],
  // A longitude that was split by a blank.
  [/([NS]\s*)(\d{3,6})\s+(\d{3,7})\s*([EW])/gi, '$1$2$3$4'],
  [/(\d)\s+(\d{4,}\s*[EW])/gi, '$1$2'],
  // A longitude that lost its leading 1.
  [/(?<!\d)(2[12]\.\d{4,})/g, '1$1'],
];

const MONTHS =
  'januari|februari|maret|april|mei|juni|juli|agustus|september|oktober|november|desember|' +
  'jan|feb|mar|apr|jun|jul|agu|sep|okt|nov|des';
const DAYS = 'monday|tuesday|wednesday|thursday|friday|saturday|sunday|senin|selasa|rabu|kamis|jumat|sabtu|minggu';
const ADDRESS_WORDS =
  'jalan|jl|jalan raya|jln|gang|gg|blok|desa|ds|kelurahan|kel|kecamatan|kec|kabupaten|kab|provinsi|prov|rt|rw|' +
  'kode pos|zip|postal code|unnamed road';

/** What else a stamp prints, and could be taken for a part of a coordinate. */
const NOISE: readonly FoldingRule[] = [
  // Times.
  /\b(?:at|pukul|jam|time|waktu)\s*[:.-]?\s*\d{2}[.,\s]+\d{2}(?:[.,\s]+\d{2})?\b/gi,
  /\b\d{2}[.,\s]+\d{2}(?:[.,\s]+\d{2})?\s*(?:WIB|WITA|WIT|AM|PM)\b/gi,
  /\b\d{1,2}:\d{2}\b/g,
  /\b\d{1,2}:\d{2}:\d{2}\b/g,
  /\b\d{1,2}\.\d{2}\.\d{2}\b/g,
  /\d{1,2}:\d{2}\s?(?:am|pm)/gi,
  /\butc[+-]?\d+/gi,
  // Dates.
  /\b\d{4}[-/.]\d{2}[-/.]\d{2}\b/g,
  /\b\d{2}[-/.]\d{2}[-/.]\d{4}\b/g,
  new RegExp(String.raw`\d{1,2}\s+(?:${MONTHS})\s+\d{2,4}`, 'gi'),
  new RegExp(String.raw`\b(?:${DAYS})\b`, 'gi'),
  // A postal code, and a mobile number.
  /(?<![\d.])\d{5}(?![\d.])/g,
  /(?:^|[^\d.,])08\d{8,11}(?:[^\d.,]|$)/g,
  // Altitude and accuracy.
  /\b(?:altitude|elevasi|elev|alt|akurasi|acc|accuracy)\s*:?\s*[+-]?\d+(?:\.\d+)?\s*(?:m|mdpl|ft|±.*?m)?/gi,
  /\d+(?:\.\d+)?\s?m\b/gi,
  /\d+(?:\.\d+)?\s?mdpl\b/gi,
  /\balt[: ]?\d+(?:\.\d+)?/gi,
  new RegExp(String.raw`\b(?:${ADDRESS_WORDS})\b`, 'gi'),
  /\b(?:index|idx|photo|image|frame|no|number)\b/gi,
  // A year.
  /\b(?:19|20)\d{2}\b/g,
].map((pattern) => [pattern, ' ']);

/** Indonesia's longitudes. */
export const isLongitude = (degrees: number): boolean => degrees >= 95 && degrees <= 141;

/** Puts the decimal point back into a long run of digits. */
function restorePoint(digits: string): string {
  const longitude = [3, 2].find((length) => isLongitude(Number(digits.slice(0, length))));
  const whole = digits.startsWith('0') ? 1 : (longitude ?? 1);
  return digits.length - whole >= 4 ? `${digits.slice(0, whole)}.${digits.slice(whole)}` : digits;
}

/** Mends single characters. Degrees, minutes and seconds can still be told afterwards. */
export function foldCharacters(text: string): string {
  return fold(text, CHARACTERS);
}

/** Takes the result of `foldCharacters`, mends its broken numbers and removes times, dates and other noise. */
export function foldNumbers(text: string): string {
  return fold(fold(text, BROKEN_NUMBERS), NOISE)
    .replace(/(?<![\d.])\d{6,11}(?![\d.])/g, restorePoint)
    .replace(/\s+/g, ' ');
}
