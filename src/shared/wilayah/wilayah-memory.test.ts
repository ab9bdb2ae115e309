import { keyValueFaults, keyValueStore } from '@/platform/key-value/index.node';

import { wilayahMemory } from './wilayah-memory';

const { list, save, clear, formatShortLabel } = wilayahMemory;

const wilayah = (segmen: string, lain = {}) => {
  return { up3: 'UP3 Utara', ulp: 'ULP Kota', penyulang: 'KOTA-01', zona: 'Z1', segmen, ...lain };
};
const segmen = async () => (await list('u1')).map((satu) => satu.segmen);

beforeEach(() => clear('u1'));

test('remembers the last three areas, each once, newest first', async () => {
  jest.useFakeTimers({ now: 1000 });
  for (const nama of ['A', 'B', 'a', 'B', 'C']) await save('u1', wilayah(nama));
  expect(await segmen()).toEqual(['C', 'B', 'a']);
  jest.setSystemTime(2000);
  await save('u1', wilayah('B'));
  expect((await list('u1'))[0]).toEqual({ ...wilayah('B'), savedAt: 2000 });
  expect(await segmen()).toEqual(['B', 'C', 'a']);
  expect(await list('u2')).toEqual([]);
  await clear('u1');
  expect(await segmen()).toEqual([]);
});

test('keeps only whole areas; the feeder may be missing', async () => {
  await save('u1', wilayah('A', { zona: '' }));
  await save('', wilayah('A'));
  await save('u1', wilayah('B', { penyulang: '' }));
  expect(await segmen()).toEqual(['B']);
});

test('leaves out what is broken in the stored list', async () => {
  const utuh = { ...wilayah('A'), savedAt: 1 };
  const rusak = [{ ...utuh, segmen: '' }, { ...utuh, penyulang: undefined }, null];
  await keyValueStore.set('dorirur.wilayah.recent.u1', JSON.stringify([...rusak, utuh]));
  expect(await list('u1')).toEqual([utuh]);
});

test('takes over the one area that earlier versions kept', async () => {
  const lama = { ...wilayah('A'), savedAt: 1 };
  await keyValueStore.set('dorirur.wilayah.last.u1', JSON.stringify(lama));
  expect(await list('u1')).toEqual([lama]);
  expect(await keyValueStore.get('dorirur.wilayah.last.u1')).toBeNull();
  expect(await list('u1')).toEqual([lama]);
});

test('a form never notices that the store fails', async () => {
  keyValueFaults.add(/./);
  await save('u1', wilayah('A'));
  expect(await list('u1')).toEqual([]);
  await clear('u1');
  keyValueFaults.clear();
});

test.each([
  ['Z2', 'Z2 · S-14'],
  ['', 'S-14'],
])('the short name of a segment in zone %j is %j', (zona, expected) => {
  expect(formatShortLabel({ zona, segmen: 'S-14' })).toBe(expected);
});
