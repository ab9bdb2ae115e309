import { buatPencari, MAKS_HASIL } from './peringkat';

const marker = (id: string, isi: object) => ({ id, latitude: 0, longitude: 0, ...isi });
const cari = (teks: string, ...markers: ReturnType<typeof marker>[]) =>
  buatPencari(markers)
    .cari(teks)
    .map(({ id }) => id);

const GARDU = [
  marker('dalam', { title: 'XGT12' }),
  marker('awal', { title: 'GT-12 A', subtitle: 'Jl. Melati' }),
  marker('persis', { title: 'gt 12' }),
  marker('meta', { title: 'Induk', meta: 'GARDU', statusLabel: 'GT12' }),
  marker('info', { info: [{ label: 'Kode', value: 'GT12' }] }),
  marker('label', { info: [{ label: 'GT12', value: 'lain' }] }),
];

test.each([
  ['gt-12', ['persis', 'awal', 'dalam', 'meta', 'info']],
  ['gt12 melati', ['awal']],
  ['duin', []],
  ['--', []],
  ['', []],
])('%j finds %j', (teks, hasil) => {
  expect(cari(teks, ...GARDU)).toEqual(hasil);
});

test('a word is found across blanks, and equals keep their order', () => {
  expect(cari('duin', marker('a', { title: 'Gardu Induk' }), marker('b', { title: 'Gardu Indah' }))).toEqual([
    'a',
    'b',
  ]);
  const banyak = Array.from({ length: 60 }, (_, nomor) => marker(`${nomor}`, { title: 'Sama' }));
  expect(cari('sama', ...banyak)).toEqual(banyak.slice(0, MAKS_HASIL).map(({ id }) => id));
});
