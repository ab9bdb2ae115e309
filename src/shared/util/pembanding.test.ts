import { buatGerbangJeda, samaDangkal, samaPerElemen, sidikBaris } from './pembanding';

const satu = { a: NaN };
const isi = {};

test.each<[object, object, boolean]>([
  [satu, satu, true],
  [satu, { a: NaN }, false],
  [{ a: 1, b: isi }, { b: isi, a: 1 }, true],
  [{ a: isi }, { a: {} }, false],
  [{ a: 0 }, { a: -0 }, true],
  [{ a: 1 }, { a: 1, b: undefined }, false],
  [{ a: undefined }, { b: 1 }, true],
])('the records %j and %j are the same: %j', (a, b, expected) => {
  expect(samaDangkal(a, b)).toBe(expected);
});

test.each<[unknown[], unknown[], boolean]>([
  [[], [], true],
  [['a', isi], ['a', isi], true],
  [[isi], [{}], false],
  [['a', 'b'], ['b', 'a'], false],
  [['a'], ['a', 'b'], false],
])('the lists %j and %j are the same: %j', (a, b, expected) => {
  expect(samaPerElemen(a, b)).toBe(expected);
});

test('a fingerprint holds the named columns of each row', () => {
  expect(sidikBaris([{ id: 1 }, { id: 2, kode: 7 }], ['id', 'kode'])).toBe('1:|2:7');
  expect(sidikBaris([{ siap: false, kode: null }], ['siap', 'kode'])).toBe('false:');
  expect(sidikBaris([], ['id'])).toBe('');
});

test('a gate opens again after its interval, and when the clock was set back', () => {
  const gerbang = buatGerbangJeda(30_000);
  const mulai = Date.parse('2026-01-05T00:00:00Z');
  expect([gerbang.boleh(mulai), gerbang.boleh(mulai)]).toEqual([true, true]);
  gerbang.tandai(mulai);
  expect([gerbang.boleh(mulai + 29_999), gerbang.boleh(mulai + 30_000)]).toEqual([false, true]);
  expect(gerbang.boleh(mulai - 3_600_000)).toBe(true);
});
