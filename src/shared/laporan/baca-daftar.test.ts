import { bacaDaftar } from './baca-daftar';

const baca = (jawaban: unknown) => {
  const { total, baris } = jawaban as { total: number; baris: { id: number }[] };
  if (baris.some(({ id }) => id < 0)) throw new Error('Tidak dikenali');
  return { total, baris: baris.filter(({ id }) => id % 2 === 0) };
};
const jawaban = (jumlah: number) => ({ total: jumlah, baris: Array.from({ length: jumlah }, (_, id) => ({ id })) });

test.each([3, 1000, 2500])('%i rows are read as if all at once', async (jumlah) => {
  expect(await bacaDaftar(jawaban(jumlah), 'baris', baca)).toEqual(baca(jawaban(jumlah)));
});

test('one wrong row fails the whole answer', async () => {
  const salah = jawaban(2500);
  salah.baris[2400]!.id = -1;
  await expect(bacaDaftar(salah, 'baris', baca)).rejects.toThrow('Tidak dikenali');
});
