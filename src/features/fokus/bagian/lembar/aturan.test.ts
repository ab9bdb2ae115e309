import {
  awalTarikan,
  dasarAwal,
  ikutiTarikan,
  kejelasanAksesori,
  lajuLepas,
  titikSetelahLepas,
  ukurLembar,
  type Tarikan,
} from './aturan';

const HP = {
  tinggiJendela: 800,
  atasMinimal: 200,
  jarakBawah: 10,
  tinggiKepala: 150,
  tinggiPegangan: 22,
  batasRingkas: null,
  batasIntip: null,
  adaDaftar: true,
};

test.each([
  ['a list that has told nothing', {}, { sedang: 200, ringkas: 376 }],
  ['a first row', { batasIntip: 80 }, { sedang: 200, ringkas: 360 }],
  ['no list', { adaDaftar: false }, { sedang: 200, ringkas: 440 }],
  ['a head that has told', { batasRingkas: 36 }, { sedang: 200, ringkas: 520 }],
  ['a low screen, all of which the middle stop shows', { tinggiJendela: 360 }, { sedang: 0, ringkas: 16 }],
  ['something above it that must not be covered', { bebasAtas: 500 }, { sedang: 300, ringkas: 376 }],
  ['too much above it', { bebasAtas: 700 }, { sedang: 376, ringkas: 376 }],
])('the stops for %s', (_, beda, offset) => {
  expect(ukurLembar({ ...HP, ...beda }).offset).toEqual({ penuh: 0, ...offset });
});

const OFFSET = { penuh: 0, sedang: 200, ringkas: 500 };

test.each([
  ['slowly, nearest to the middle', 240, 100, 'sedang'],
  ['half-way between two', 100, 0, 'penuh'],
  ['thrown down from the top', 3, 900, 'sedang'],
  ['thrown down at the lowest', 500, 900, 'ringkas'],
  ['thrown up at the lowest', 499, -900, 'sedang'],
  ['thrown up beyond the top', -10, -900, 'penuh'],
])('let go %s', (_, y, laju, titik) => {
  expect(titikSetelahLepas(y, laju, OFFSET)).toBe(titik);
});

const DI_DAFTAR: Tarikan = { awal: 200, dasar: 0, dariKepala: false, bisaGulir: true, gulirY: 0 };

test.each([
  ['a list at its top lets the sheet be pulled down', {}, 30, 230],
  ['a pull up in the list scrolls it', {}, -30, 200],
  ['a pull up at the head lifts the sheet', { dariKepala: true }, -30, 170],
  ['it holds at the top, and the list goes on', { dariKepala: true }, -260, 0],
  ['a scrolled list keeps the finger', { gulirY: 40 }, 30, null],
  ['at the lowest stop the whole sheet follows', { awal: 500, bisaGulir: false }, -30, 470],
  ['beyond the lowest stop it resists', { awal: 500, bisaGulir: false }, 40, 510],
  ['beyond the top too', { awal: 500, bisaGulir: false }, -540, -10],
])('%s', (_, beda, geser, y) => {
  expect(ikutiTarikan({ ...DI_DAFTAR, ...beda }, geser, OFFSET.ringkas).y).toBe(y);
});

test('a finger that first scrolls the list back to its top then takes the sheet along without a jump', () => {
  const tergulir = { ...DI_DAFTAR, gulirY: 40 };
  const dasar = dasarAwal(tergulir, 10);
  const masihDaftar = ikutiTarikan({ ...tergulir, dasar }, 50, OFFSET.ringkas);
  expect(ikutiTarikan({ ...DI_DAFTAR, dasar: masihDaftar.dasar }, 55, OFFSET.ringkas).y).toBe(205);
  expect([lajuLepas(tergulir, 900), lajuLepas(DI_DAFTAR, -900), lajuLepas(DI_DAFTAR, 900)]).toEqual([0, 0, 900]);
});

test('a drag begins upwards or downwards only, and what floats above fades on the way up', () => {
  expect([awalTarikan(3, 9), awalTarikan(12, 11), awalTarikan(3, -10), awalTarikan(25, 40)]).toEqual([
    'tunggu',
    'tunggu',
    'mulai',
    'gagal',
  ]);
  expect([200, 90, 30].map(kejelasanAksesori)).toEqual([1, 0.5, 0]);
});
