import { act } from '@testing-library/react-native';

import { createForm } from '@/shared/form/form';
import { wilayahMemory } from '@/shared/wilayah/wilayah-memory';
import { emptyPhone } from '@/testing/phone';
import { deliver, emptyReplica, show } from '@/testing/replika';
import { signIn } from '@/testing/sign-in';

import { useWilayahTerakhir } from './use-wilayah-terakhir';
import { WILAYAH_KOSONG } from './wilayah';

const WILAYAH = { up3: 'Lawaro', ulp: 'Lawaro Kota', penyulang: 'Mawar', zona: 'Z1' };

beforeEach(async () => {
  await emptyPhone();
  await emptyReplica();
  signIn();
});

test('an area that the office has renamed or moved to another unit is no longer offered', async () => {
  for (const segmen of ['Tetap', 'Ganti nama', 'Pindah']) await wilayahMemory.save('u1', { ...WILAYAH, segmen });
  const form = createForm({ kind: 'new' }, WILAYAH_KOSONG, 'filling');
  const { result } = await show(() => useWilayahTerakhir(wilayahMemory, form).map(({ segmen }) => segmen));
  // A phone that has never got the master data can't tell.
  expect(result.current).toEqual(['Pindah', 'Ganti nama', 'Tetap']);
  // Nor can a shared phone that still holds those of a colleague's region.
  await deliver('master_penyulang', [{ ...WILAYAH, up3: 'Mandiga', ulp: 'Mandiga', segmen: 'Hulu' }]);
  await act(async () => {});
  expect(result.current).toEqual(['Pindah', 'Ganti nama', 'Tetap']);

  await deliver('master_penyulang', [
    { ...WILAYAH, ulp: 'ULP LAWARO KOTA', segmen: 'TETAP ' },
    { ...WILAYAH, penyulang: 'Mawar 1', segmen: 'Ganti nama' },
    { ...WILAYAH, ulp: 'Lawaro Timur', segmen: 'Pindah' },
  ]);
  await act(async () => {});
  expect(result.current).toEqual(['Tetap']);
});
