/*
 * Follows a saved copy of t1 through news about it: `kabarkan` compares the news with the copy,
 * and `isSaved` then tells whether the copy still counts or is due to be read again. Each test
 * starts from an emptied phone with a fresh copy dated `SAAT` and no photos.
 */
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';

import { downloadForOffline } from './download';
import { kabarkan, type Kabar } from './kabar';
import { cacheDetail } from './offline-cache';
import { getOfflineData, isSaved } from './service';

const SAAT = '2026-01-05T02:00:00Z';
/**
 * This is 03:00 UTC, one hour after `SAAT`. Zones are mixed because times must be compared as
 * instants, not as text.
 */
const NANTI = '2026-01-05T11:00:00+08';

let kini = Date.parse(SAAT);
// Each look at the clock is a millisecond later than the last, so no two noted moments are equal.
beforeAll(() => void jest.spyOn(Date, 'now').mockImplementation(() => kini++));

const unduh = (isi = {}) => downloadForOffline('temuan', 't1', { fetchDetail: () => ({ updatedAt: SAAT, ...isi }) });
const tersimpan = async (kabar: Omit<Kabar, 'id'>) => {
  await kabarkan('temuan', [
    { id: 't1', ...kabar },
    { id: 'lain', updatedAt: NANTI },
  ]);
  return isSaved('temuan', 't1');
};

beforeEach(async () => {
  await emptyPhone();
  signIn('u1');
  await unduh();
});

test.each<[string, Omit<Kabar, 'id'>, boolean]>([
  ['the time that it has, in another zone', { updatedAt: '2026-01-05T10:00:00+08' }, true],
  ['an earlier time', { updatedAt: '2026-01-04T10:00:00Z' }, true],
  ['no time', { updatedAt: null }, true],
  ['a later time', { updatedAt: NANTI }, false],
  ['a photo, which it lacks', { updatedAt: SAAT, berfoto: true }, false],
])('a saved copy of which the phone hears %s', async (_name, kabar, saved) => {
  expect(await tersimpan(kabar)).toBe(saved);
  // Being due only marks the copy: its data stays readable until a new one replaces it.
  expect((await getOfflineData('temuan', 't1'))?.data).toEqual({ updatedAt: SAAT });
});

test('news that the record itself never confirms makes it due only once', async () => {
  for (const kabar of [{ updatedAt: NANTI }, { berfoto: true }]) {
    expect(await tersimpan(kabar)).toBe(false);
    await unduh();
    // The copy again has only `SAAT`, but the news is no later than what was already heard, so it
    // isn't due a second time. The next round adds the photo and keeps the time heard.
    expect(await tersimpan(kabar)).toBe(true);
  }
  expect(await tersimpan({ updatedAt: NANTI, berfoto: true })).toBe(true);
  expect(await tersimpan({ updatedAt: '2026-01-06T00:00:00Z' })).toBe(false);
});

test('what is heard or read while the photos come isn’t lost to the older record', async () => {
  const extractFotoUrls = () => [];
  await downloadForOffline('temuan', 't1', {
    extractFotoUrls,
    fetchDetail: async () => {
      // The news comes after the download has begun, and the record that it then delivers is still
      // the older one.
      await kabarkan('temuan', [{ id: 't1', updatedAt: NANTI }]);
      return { updatedAt: SAAT };
    },
  });
  expect(await isSaved('temuan', 't1')).toBe(false);

  const fetchDetail = async () => {
    await cacheDetail('temuan', 't1', { updatedAt: NANTI });
    return { updatedAt: SAAT };
  };
  await downloadForOffline('temuan', 't1', { extractFotoUrls, fetchDetail });
  expect((await getOfflineData('temuan', 't1'))?.data).toEqual({ updatedAt: NANTI });
});

test('a record that is read with a new photo isn’t saved until that is here', async () => {
  await cacheDetail('temuan', 't1', { updatedAt: NANTI });
  expect(await isSaved('temuan', 't1')).toBe(true);
  // The time is the same as before, so only the photo that isn't on the phone can make the
  // difference.
  await cacheDetail('temuan', 't1', { updatedAt: NANTI, fotoUrls: ['/foto/a.jpg'] });
  expect(await isSaved('temuan', 't1')).toBe(false);
});
