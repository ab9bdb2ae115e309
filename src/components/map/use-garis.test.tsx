import { renderHook } from '@testing-library/react-native';

import { petakanBertahap } from '@/shared/util/bertahap';
import { untilDrawn } from '@/testing/clock';

import { useGaris } from './use-garis';

const lines = (jumlah: number, nama: string) => Array.from({ length: jumlah }, (_, ke) => `${nama}${ke}`);

test('a few lines are there at once, and thousands after some tasks, during which the lines before stay', async () => {
  const susun = jest.fn((semua: readonly string[]) => petakanBertahap(semua, (satu) => satu.toUpperCase()));
  const [awal, lama, baru] = [lines(300, 'a'), lines(2000, 'b'), lines(2000, 'c')];
  const { result, rerender } = renderHook((isi: readonly string[]) => useGaris(isi, susun), { initialProps: awal });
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
