import type { LapisanPekerjaan } from '../lapisan/pekerjaan/use-lapisan-pekerjaan';
import { ringkasan } from './ringkasan';

type Layer = LapisanPekerjaan['layer'];

/** A layer of which the filter leaves the first records. */
const layer = (semua: object[], lolos = semua.length) => ({ semua, lolos: semua.slice(0, lolos), terjawab: true });
const BELUM = { terjawab: false };
const BELUM_TERJAWAB = { 'eksekusi-row': BELUM, 'eksekusi-p0': BELUM, 'penebangan-ekstra': BELUM };
const TEBANG = { jumlah: 55 };
const PANGKAS = { jumlah: 1155 };
const di = (kodeGardu: string) => ({ kodeGardu });

test.each([
  ['all trees', { 'eksekusi-row': layer([TEBANG, PANGKAS]) }, '1210 pohon'],
  ['trees that a filter has narrowed', { 'eksekusi-row': layer([TEBANG, PANGKAS], 1) }, '55 dari 1.210 pohon'],
  ['trees that a filter hides', { 'penebangan-ekstra': layer([{ jumlahPohon: 3 }], 0) }, '0 dari 3 pohon'],
  [
    'substations that a filter has narrowed',
    { 'pengukuran-gardu': layer([di('A-1'), di('a-1 '), di('A-2')], 1), 'pemeliharaan-gardu': layer([di('A-3')]) },
    '2 dari 3 gardu',
  ],
  [
    'a filter that hides only a second report of the same substation',
    { 'pengukuran-gardu': layer([di('A-1'), di('A-1')], 1) },
    '1 gardu',
  ],
])('the home’s figure of %s', (_, berisi, terbaca) => {
  const rows = ringkasan({ ...BELUM_TERJAWAB, ...berisi } as unknown as Layer, new Set(Object.keys(berisi)));
  expect(rows.map(({ value, unit }) => `${value} ${unit}`)).toEqual([terbaca]);
});
