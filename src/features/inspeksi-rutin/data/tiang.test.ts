import { databaseFaults } from '@/platform/database/index.node';
import { files } from '@/platform/files';
import { resetDbConnection } from '@/shared/db/sqlite';
import { DAY_MS } from '@/shared/util/durasi';
import { testTiang } from '@/testing/jtm';
import { emptyPhone } from '@/testing/phone';

import { bacaTiangUlp } from '../rekaman-tiang';
import { tiangCache } from './tiang';

const KINI = Date.parse('2025-04-10T04:00:00Z');
let nomor = 0;
let userId: string;

beforeEach(async () => {
  jest.spyOn(Date, 'now').mockReturnValue(KINI);
  await emptyPhone();
  // Each user's older file is looked for only once in a run of the app.
  userId = `u/${++nomor}`;
});
afterAll(resetDbConnection);

const tiang = (id: string) => ({ tiangId: id, kodeTiang: '', nomorTiang: '', latitude: null, longitude: null });

test('a download replaces what is old, and keeps what is younger than a month', async () => {
  await tiangCache.simpan(userId, 'lama', [testTiang(1)]);
  jest.spyOn(Date, 'now').mockReturnValue(KINI + 2 * DAY_MS);
  await tiangCache.simpan(userId, 'muda', [testTiang(2)]);
  jest.spyOn(Date, 'now').mockReturnValue(KINI + 31 * DAY_MS);
  const banyak = Array.from({ length: 95 }, (_, ke) => [`s${ke}`, [tiang(`t${ke}`)]] as const);
  await tiangCache.simpanSemua(userId, 'KOTA', new Map(banyak));

  expect(await tiangCache.baca(userId, 'lama')).toBeNull();
  expect(await tiangCache.baca(userId, 'muda')).toMatchObject({ tiang: [{ tiangId: 't2', nomorTiang: 'T2' }] });
  expect(await tiangCache.penuh(userId)).toEqual({ ulp: 'KOTA', waktu: KINI + 31 * DAY_MS, segmen: 95, tiang: 95 });
  expect([await tiangCache.jumlah(userId), (await tiangCache.segar(userId, DAY_MS)).size]).toEqual([96, 95]);
  expect(await tiangCache.jumlah('lain')).toBe(0);
});

test('a download that can’t be stored whole leaves what was there', async () => {
  databaseFaults.add(/INTO inspeksi_tiang_unduhan/);
  await expect(tiangCache.simpanSemua(userId, 'KOTA', new Map([['s1', [tiang('t')]]]))).rejects.toThrow();
  databaseFaults.clear();
  expect([await tiangCache.jumlah(userId), await tiangCache.penuh(userId)]).toEqual([0, null]);
});

test('the poles in an earlier version’s file are moved once', async () => {
  const berkas = `${files.documents}inspeksi-rutin/tiang-${userId.replace('/', '_')}.json`;
  const penuh = { ulp: 'KOTA', waktu: 5, segmen: 1, tiang: 1 };
  await files.writeText(berkas, JSON.stringify({ v: 1, segmen: { s1: { disimpan: 5, tiang: [tiang('t')] } }, penuh }));
  expect(await tiangCache.baca(userId, 's1')).toEqual({ disimpan: 5, tiang: [tiang('t')] });
  expect([await tiangCache.penuh(userId), await files.info(berkas)]).toEqual([penuh, null]);
});

test('an answer gives the poles that can be read, and without any list it fails', async () => {
  const segmen = { a: [['t1', 5, 'N', '1', 117], [7], 'x'], b: 'rusak' };
  expect([...(await bacaTiangUlp({ segmen }))]).toEqual([['a', [{ ...tiang('t1'), nomorTiang: 'N', longitude: 117 }]]]);
  await expect(bacaTiangUlp({})).rejects.toThrow('daftar tiang');
});
