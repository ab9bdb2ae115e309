import { petaBerbatas } from './peta-berbatas';
import { tunggu } from './tunggu';

test.each([
  [2, 2],
  [2.7, 2],
  [0, 1],
  [9, 5],
])('with a limit of %p, %i steps run at once, and results keep their places', async (batas, sekaligus) => {
  let berjalan = 0;
  let terbanyak = 0;
  const hasil = await petaBerbatas([5, 1, 4, 2, 3], batas, async (ms, index) => {
    terbanyak = Math.max(terbanyak, ++berjalan);
    await tunggu(ms);
    berjalan -= 1;
    return `${index}:${ms}`;
  });
  expect(hasil).toEqual(['0:5', '1:1', '2:4', '3:2', '4:3']);
  expect(terbanyak).toBe(sekaligus);
});

test('after a failure nothing new begins, and what runs is waited for', async () => {
  const catatan: string[] = [];
  const menjalankan = petaBerbatas(['lama', 'gagal', 'lain'], 2, async (nama) => {
    catatan.push(`mulai ${nama}`);
    await tunggu(nama === 'lama' ? 20 : 1);
    if (nama !== 'lama') throw new Error(nama);
    catatan.push('lama selesai');
  });
  await expect(menjalankan).rejects.toThrow('gagal');
  expect(catatan).toEqual(['mulai lama', 'mulai gagal', 'lama selesai']);
  expect(await petaBerbatas([], 2, () => Promise.reject(new Error('tidak dipanggil')))).toEqual([]);
});
