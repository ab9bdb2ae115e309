import { langkahDari, type AturanLangkah } from './StepperInput';

test.each<[string, number, AturanLangkah, string | null]>([
  ['', -1, { startFrom: 30 }, '30'],
  ['abc', 1, { startFrom: 2000, max: 1500 }, '1500'],
  ['', -1, {}, null],
  ['0,2', 1, { koma: true, desimal: 1, step: 0.1 }, '0,3'],
  ['1500', 1, { max: 1500 }, null],
  ['100000', -1, {}, '99999'],
  ['−5', 1, { min: -50 }, '-4'],
])('"%s" stepped by %d with %j', (teks, arah, aturan, hasil) => expect(langkahDari(teks, arah, aturan)).toBe(hasil));
