import { HOUR_MS } from '@/shared/util/durasi';

import { draftAge, draftTime, extractFirstPhoto } from './draft-list';

const a = { uri: 'a' };
const b = { uri: 'b' };

test.each([
  ['before over after', { fotoSesudah: b, photos: { sebelum: [a] } }, 'a'],
  ['an evidence row from before over after', { fotoSesudah: [b], eviden: [null, { fotoSebelumUris: [a] }] }, 'a'],
  ['a slot from before, whatever its place', { fotoSlots: { r: b, r_awal: a } }, 'a'],
  ['only the first of a list', { fotoSebelum: [{}, a] }, null],
  ['nothing of what is no object', 'a', null],
])('the thumbnail of a draft: %s', (_, data, uri) => {
  expect(extractFirstPhoto(data)).toBe(uri);
});

const now = new Date(2026, 2, 10, 14, 5).getTime();

test.each([
  [-1, 'baru saja', 'baru saja'],
  [23.9, '23 jam lalu', '23 jam lalu'],
  [25, '1 hari lalu', '09/03 13:05'],
  [8 * 24, expect.stringMatching(/Mar 2026$/), '02/03 14:05'],
])('a draft of %d hours', (hours, age, time) => {
  const savedAt = now - hours * HOUR_MS;
  expect([draftAge(savedAt, now), draftTime(savedAt, now)]).toEqual([age, time]);
});
