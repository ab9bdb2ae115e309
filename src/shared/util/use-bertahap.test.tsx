import { renderHook } from '@testing-library/react-native';

import { untilDrawn } from '@/testing/clock';

import { petakanBertahap } from './bertahap';
import { useBertahap } from './use-bertahap';

const baris = (jumlah: number, nama: string) => Array.from({ length: jumlah }, (_, ke) => `${nama}${ke}`);

test('a few rows are there at once, and thousands after some tasks, during which the result before them stays', async () => {
  const susun = jest.fn((semua: readonly string[]) => petakanBertahap(semua, (satu) => satu.toUpperCase()));
  const [awal, lama, baru] = [baris(300, 'a'), baris(2000, 'b'), baris(2000, 'c')];
  const { result, rerender } = renderHook((isi: readonly string[]) => useBertahap(isi, susun), { initialProps: awal });
  expect(result.current[299]).toBe('A299');

  rerender(lama);
  rerender(baru);
  expect(result.current[299]).toBe('A299');
  await untilDrawn(() => result.current.length === 2000);
  expect(result.current[1999]).toBe('C1999');

  rerender(lama);
  expect(result.current[0]).toBe('C0');
  await untilDrawn(() => result.current[0] === 'B0');
});
