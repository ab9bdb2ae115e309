/*
 * Feeds a small network of feeders and units into the replica once, then reads the option hooks
 * against it. The cases cover how spelling, blanks and missing levels affect each list, and
 * whether lists keep their identity between renders.
 */
import { deliver, emptyReplica, read, show } from '@/testing/replika';

import { useSubUlpOptions, useWilayahCascade } from './wilayah';

/**
 * The rows differ in case and surrounding blanks, one has a blank zone and one has no UP3, since
 * matching and listing treat these differently.
 */
const PENYULANG = [
  ['Lawaro', 'Kota', 'Mawar', 'Z1', 'S2'],
  [' lawaro', 'KOTA ', 'MAWAR', 'Z1', 'S1'],
  ['Lawaro', 'Kota', 'Mawar', ' ', 'S9'],
  ['Lawaro', 'Pesisir', 'Melati', 'Z2', 'S3'],
  ['Tapala', 'Kota', 'Anggrek', 'Z3', 'S4'],
  [null, 'Kota', 'Liar', 'Z4', 'S5'],
].map(
  ([up3, ulp, penyulang, zona, segmen]) => ({ up3, ulp, penyulang, zona, segmen }) as Record<string, string | null>,
);

beforeAll(async () => {
  await emptyReplica();
  await deliver('master_penyulang', PENYULANG);
  await deliver('master_unit', [
    { up3: 'Lawaro', ulp: 'Kota', sub_ulp: 'Pasar' },
    { up3: 'Lawaro', ulp: 'Kota' },
    { up3: 'Tapala', ulp: 'Kota', sub_ulp: 'Hulu' },
  ]);
});

/**
 * Options are trimmed but keep their case, so "lawaro" stays apart from "Lawaro", and sorting by
 * character codes puts it after "Tapala". The null adds nothing.
 */
const UP3 = ['Lawaro', 'Tapala', 'lawaro'];

// With an empty UP3 and "kota" chosen, only the row without an UP3 matches, hence "Liar". In the
// last case "z1" finds S1 and S2, but not S9, whose zone is blank.
test.each([
  [{}, [UP3, [], [], [], []]],
  [{ up3: 'LAWARO' }, [UP3, ['KOTA', 'Kota', 'Pesisir'], [], [], []]],
  [{ up3: '', ulp: 'kota' }, [UP3, [], ['Liar'], [], []]],
  [{ up3: 'Lawaro', ulp: 'Kota' }, [UP3, ['KOTA', 'Kota', 'Pesisir'], ['MAWAR', 'Mawar'], [], []]],
  [
    { up3: 'Lawaro', ulp: 'Kota', penyulang: 'mawar', zona: 'z1' },
    [UP3, ['KOTA', 'Kota', 'Pesisir'], ['MAWAR', 'Mawar'], ['Z1'], ['S1', 'S2']],
  ],
])('under %j', async (dipilih, expected) => {
  const cascade = await read(() => useWilayahCascade(dipilih));
  const { up3Options, ulpOptions, penyulangOptions, zonaOptions, segmenOptions } = cascade;
  expect([up3Options, ulpOptions, penyulangOptions, zonaOptions, segmenOptions]).toEqual(expected);
});

// S9 has a blank zone, so it is offered for the whole feeder and drops out once Z1 is chosen.
test('where the zone may stay empty, the feeder’s segments can be chosen without one', async () => {
  const segmen = async (dipilih: object) =>
    (await read(() => useWilayahCascade(dipilih, { zonaBebas: true }))).segmenOptions;
  const mawar = { up3: 'Lawaro', ulp: 'Kota', penyulang: 'Mawar' };
  expect(await segmen(mawar)).toEqual(['S1', 'S2', 'S9']);
  expect(await segmen({ ...mawar, zona: 'Z1' })).toEqual(['S1', 'S2']);
  expect(await segmen({ up3: 'Lawaro', ulp: 'Kota' })).toEqual([]);
});

test('a choice changes only the lists below it', async () => {
  let zona = 'Z1';
  const { result, rerender } = await show(() =>
    useWilayahCascade({ up3: 'Lawaro', ulp: 'Kota', penyulang: 'Mawar', zona }),
  );
  const before = result.current;
  // The same choices must give the very same object, not just an equal one, so that what depends
  // on it needn't be computed again.
  rerender(undefined);
  expect(result.current).toBe(before);
  // No row has this zone, so the segments become empty while the zone list stays the identical
  // array.
  zona = 'Z7';
  rerender(undefined);
  expect(result.current).toEqual({ ...before, segmenOptions: [] });
  expect(result.current.zonaOptions).toBe(before.zonaOptions);
});

// Matching ignores case here too, and the unit row without a sub-ULP adds no option.
test('sub-ULPs wait for both units', async () => {
  expect(await read(() => useSubUlpOptions({ up3: 'lawaro', ulp: 'kota' }))).toEqual(['Pasar']);
  expect(await read(() => useSubUlpOptions({ up3: '', ulp: 'Kota' }))).toEqual([]);
});
