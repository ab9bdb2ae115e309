import * as v from 'valibot';

import { angkaOpsional, daftarTeks, rekaman, teksOpsional } from './dasar';

const skema = rekaman({
  id: v.string(),
  nama: teksOpsional,
  jumlah: angkaOpsional,
  foto: daftarTeks,
  anak: v.optional(v.array(rekaman({ foto: daftarTeks }))),
});
const BENAR = { id: 'a', nama: null, jumlah: 0, foto: ['x'], anak: [{ foto: [] }], lain: true };

test('a record that is right is not copied, and one that lacks a list gets it, however deep', () => {
  expect(v.parse(skema, BENAR)).toBe(BENAR);
  expect(v.parse(skema, { id: 'a' })).toEqual({ id: 'a', foto: [] });
  expect(v.parse(skema, { ...BENAR, anak: [{}] })).toEqual(BENAR);
});

test.each([{ id: undefined }, { nama: 0 }, { nama: false }, { jumlah: '' }, { foto: [1] }, { anak: [[]] }])(
  'a record with %j is refused, and the failure names the member',
  (salah) => {
    expect(v.safeParse(skema, { ...BENAR, ...salah }).issues?.[0].path?.[0].key).toBe(Object.keys(salah)[0]);
  },
);
