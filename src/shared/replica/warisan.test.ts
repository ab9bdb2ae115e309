import { denganBarisLama } from './warisan';

const baris = (nama: string[]) => nama.map((satu) => ({ id: satu[0], nama: satu }));
const teks = (nama: string[]) => baris(nama).map((satu) => JSON.stringify(satu));

test.each([
  ['the same again', ['a', 'b', 'c'], ['a', 'b', 'c'], 'abc'],
  ['a changed row', ['a', 'b', 'c'], ['a', 'b2', 'c'], 'ac'],
  ['a new row', ['a', 'c'], ['a', 'b', 'c'], 'ac'],
  ['a removed row', ['a', 'b', 'c'], ['a', 'c'], 'ac'],
  ['a removed first and a new last row', ['a', 'b', 'c'], ['b', 'c', 'd'], 'bc'],
  ['no rows any more', ['a'], [], ''],
])('%s leaves the other rows as they are', (_, dulu, kini, tetap) => {
  const lama = { baris: baris(dulu), teks: teks(dulu) };
  const hasil = denganBarisLama(lama, teks(kini));
  expect(hasil).toEqual({ baris: baris(kini), teks: teks(kini) });
  expect(lama.baris.filter((satu) => hasil.baris.includes(satu)).map(({ id }) => id)).toEqual([...tetap]);
  expect(hasil === lama).toBe(dulu.join() === kini.join());
});
