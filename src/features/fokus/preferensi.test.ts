import { keyValueStore } from '@/platform/key-value';

import { fokusGanda, fokusWajib, jenisFokus } from './peran';
import { usePreferensiFokus } from './preferensi';

const { muat, setNyala, tandaiDiajak } = usePreferensiFokus.getState();
const kini = () => {
  const { userId, siap, nyala, diajak } = usePreferensiFokus.getState();
  return { userId, siap, nyala, diajak };
};

test('each user finds the own choice again, and declining counts as an answer', async () => {
  await muat('a');
  await setNyala(true);
  await muat('b');
  expect(kini()).toEqual({ userId: 'b', siap: true, nyala: false, diajak: false });
  await setNyala(false);
  await muat('c');
  await tandaiDiajak();

  await muat('a');
  expect(kini()).toMatchObject({ nyala: true, diajak: true });
  await muat('b');
  expect(kini()).toMatchObject({ nyala: false, diajak: true });
  await muat('c');
  expect(kini()).toMatchObject({ nyala: false, diajak: true });
});

test('of two users whose flags are read at once, the later one counts, and so does a choice made meanwhile', async () => {
  await Promise.all([muat('a'), muat('d')]);
  expect(kini()).toEqual({ userId: 'd', siap: true, nyala: false, diajak: false });

  const membaca = muat('e');
  await setNyala(true);
  await membaca;
  expect(kini()).toMatchObject({ userId: 'e', nyala: true, diajak: true });
  expect(await keyValueStore.get('dorirur.fokus.e')).toBe('1');
});

test.each([
  ['YANTEK', 'eksekutor', true, false],
  ['KOORDINATOR', 'eksekutor', false, false],
  ['PEGAWAI', 'inspeksi', true, false],
  ['TL_UP3', 'inspeksi', false, true],
  ['ADMIN', null, false, false],
  [null, null, false, false],
] as const)('%s', (role, jenis, wajib, ganda) => {
  expect([jenisFokus(role), fokusWajib(role), fokusGanda(role)]).toEqual([jenis, wajib, ganda]);
});
