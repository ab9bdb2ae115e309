import { databaseFaults } from '@/platform/database/index.node';
import { keyValueFaults, keyValueStore } from '@/platform/key-value/index.node';
import { resetDbConnection } from '@/shared/db/sqlite';
import { DAY_MS } from '@/shared/util/durasi';
import { testSesi } from '@/testing/inspeksi-rutin';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';

import { bacaRingkasan } from '../rekaman-server';
import { useSesiInspeksi } from './sesi';

const KUNCI = 'dorirur.inspeksi-rutin.';
const KINI = Date.parse('2025-04-10T04:00:00Z');
const { getState } = useSesiInspeksi;

beforeEach(async () => {
  jest.spyOn(Date, 'now').mockReturnValue(KINI);
  await emptyPhone();
  signIn('u1');
});
afterEach(() => {
  keyValueFaults.clear();
  signIn(null);
});
afterAll(resetDbConnection);

const simpan = (akhiran: string, isi: unknown) => keyValueStore.set(KUNCI + akhiran, JSON.stringify(isi));
const utama = (isi: object) => simpan('u1', { v: 1, aktif: null, aktifTier2: null, riwayat: [], ...isi });
const ids = () => {
  const { aktifTier, riwayat } = getState();
  return [aktifTier[1]?.id, aktifTier[2]?.id, ...riwayat.map(({ id, status }) => `${id} ${status}`)];
};
const ended = (id: string, umurMs: number) =>
  testSesi(id, { status: 'SELESAI', selesaiAt: new Date(KINI - umurMs).toISOString() });

test('what an earlier version kept is read, and put in order', async () => {
  const awal = testSesi('awal', { tier: 2 });
  await utama({
    aktif: awal,
    aktifTier2: testSesi('nanti', { tier: 2, mulaiAt: '2025-04-10T02:00:00.000Z' }),
    riwayat: [ended('bawaan', DAY_MS)],
  });
  await simpan('riwayat.u1', [ended('lama', 4 * DAY_MS), ended('nanti', DAY_MS), ended('baru', 2 * DAY_MS), 'rusak']);
  await getState().muat('u1');
  const isi = [undefined, 'nanti', 'awal DITUTUP_OTOMATIS', 'bawaan SELESAI', 'baru SELESAI'];
  expect(ids()).toEqual(isi);

  // From now on the database has it.
  await keyValueStore.remove(`${KUNCI}u1`);
  signIn(null);
  signIn('u1');
  await getState().muat('u1');
  expect(ids()).toEqual(isi);
});

test('only the latest twenty ended sessions stay', async () => {
  await simpan(
    'riwayat.u1',
    Array.from({ length: 25 }, (_, nomor) => ended(`s${nomor}`, nomor * 1000)),
  );
  await getState().muat('u1');
  expect(getState().riwayat.map(({ id }) => id)).toEqual(Array.from({ length: 20 }, (_, nomor) => `s${nomor}`));
});

test('an unreadable key doesn’t take the others along', async () => {
  await utama({ aktif: testSesi('s1') });
  await simpan('daftar.u1', [{ id: 'd1' }]);
  await keyValueStore.set(`${KUNCI}riwayat.u1`, '{rusak');
  keyValueFaults.add(/daftar-wilayah/);
  await getState().muat('u1');
  expect(ids()).toEqual(['s1', undefined]);
  expect(getState()).toMatchObject({ siap: true, daftarServer: [{ id: 'd1' }], daftarWilayah: null });
});

test('a session of another user or version isn’t shown', async () => {
  await utama({ aktif: testSesi('s1', { userId: 'u2' }) });
  await getState().muat('u1');
  expect(ids()).toEqual([undefined, undefined]);
});

test.each([
  ['database', () => databaseFaults.add(/simpanan_teks/)],
  ['store of earlier versions', () => keyValueFaults.add(/^get dorirur.inspeksi-rutin.u1/)],
])('while the %s can’t be read there is no “no session”, and the next try finds it', async (_, rusakkan) => {
  await utama({ aktif: testSesi('s1') });
  rusakkan();
  await expect(getState().muat('u1')).rejects.toThrow();
  expect(getState().siap).toBe(false);
  databaseFaults.clear();
  keyValueFaults.clear();
  await getState().muat('u1');
  expect(ids()).toEqual(['s1', undefined]);
});

test('the server’s lists are there at once after a restart, cut to their lengths', async () => {
  await getState().muat('u1');
  const rows = bacaRingkasan(Array.from({ length: 200 }, (_, nomor) => ({ id: `s${nomor}` })));
  await getState().simpanDaftarServer(rows);
  await getState().simpanDaftarWilayah(rows);
  expect(getState().daftarServer).toHaveLength(200);
  signIn(null);
  signIn('u1');
  await getState().muat('u1');
  expect([getState().daftarServer?.length, getState().daftarWilayah?.length]).toEqual([60, 150]);
});
