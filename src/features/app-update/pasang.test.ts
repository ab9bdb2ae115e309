import { hostPembaruan } from '@/config/pembaruan';
import { setAppState } from '@/platform/app-state/index.node';
import { files } from '@/platform/files';
import { installerFaults, testInstaller } from '@/platform/installer/index.node';
import { awakeTags } from '@/platform/keep-awake/index.node';
import { holdApp } from '@/platform/page-leave/held';
import { tunggu } from '@/shared/util/tunggu';
import { emptyPhone } from '@/testing/phone';
import { withStandIn } from '@/testing/stand-in';
import { until } from '@/testing/until';

import { PAKET_UJI, type UlahUnduhan } from '../../../server/features/pembaruan/feature';
import { isAllowedUpdateUrl } from './alamat';
import { buangPaketTerpasang, unduhDanPasangApk } from './pasang';

jest.mock('@/shared/util/tunggu');

const standIn = withStandIn();
const JALUR = '/unduh/dorirur.apk';
const NAMA = 'dorirur-1.4.0_12.apk';

let persen: number[];
const pasang = (kueri = '') => unduhDanPasangApk(standIn.server.url + JALUR + kueri, '1.4.0+12', (p) => persen.push(p));
const ulah = (...semua: UlahUnduhan[]) => standIn.server.state.ulahUnduhan.push(...semua);
const tolak = (status: number, times = 1) => standIn.server.fail({ path: JALUR, times, how: { status } });
const awalUnduhan = () => standIn.server.state.awalUnduhan;
const diCache = async () => (await files.list(files.cache)).sort();
const utuh = () => testInstaller.opened.map((isi) => isi === PAKET_UJI);

beforeEach(async () => {
  await emptyPhone();
  installerFaults.clear();
  testInstaller.opened = [];
  persen = [];
  jest.mocked(tunggu).mockReset();
});

test('only https addresses on the listed hosts are allowed', () => {
  const { paket } = hostPembaruan;
  expect([`https://${paket}/a.apk`, 'HTTPS://PLAY.GOOGLE.COM/x'].map(isAllowedUpdateUrl)).toEqual([true, true]);
  const lain = [`http://${paket}/a.apk`, 'https://x.play.google.com/', `https://${paket}@lain.test/`, '/a.apk', ''];
  expect(lain.filter(isAllowedUpdateUrl)).toEqual([]);
});

test('other releases are removed, and one download serves two starts of the installer', async () => {
  const lama = ['dorirur-1.3.9.apk', 'dorirur-1.3.9.apk.ok', 'dorirur-1.3.9.apk.url', 'dorirur-17.jpg'];
  for (const nama of lama) await files.writeText(files.cache + nama, 'x');

  await expect(pasang()).resolves.toBe('dibuka');
  expect(await diCache()).toEqual([NAMA, `${NAMA}.ok`, `${NAMA}.url`, 'dorirur-17.jpg']);
  persen = [];
  await pasang();
  expect([persen, awalUnduhan()]).toEqual([[100], [0]]);
  await pasang();
  expect([utuh(), awalUnduhan()]).toEqual([
    [true, true, true],
    [0, 0],
  ]);

  const memasang = pasang();
  await buangPaketTerpasang();
  await memasang;
  expect(await diCache()).toContain(NAMA);
  await buangPaketTerpasang();
  expect(await diCache()).toEqual(['dorirur-17.jpg']);
});

test('the screen stays on during the download, and no longer', async () => {
  const menyala: number[] = [];
  await unduhDanPasangApk(standIn.server.url + JALUR, '1.4.0+12', () => menyala.push(awakeTags.size));
  expect([menyala[0], awakeTags.size]).toEqual([1, 0]);
});

test.each<[string, UlahUnduhan[], number[]]>([
  [
    'breaks at its first byte, midway and at its last',
    [1, 54_000, 99_999].map((putusDi) => ({ putusDi })),
    [0, 1, 54_000, 99_999],
  ],
  ['is sent whole instead of its rest', [{ putusDi: 54_000 }, { abaikanRange: true }], [0, 54_000, 0]],
  [
    'is sent whole again without a length',
    [{ putusDi: 54_000 }, { abaikanRange: true, tanpaPanjang: true }],
    [0, 54_000, 0],
  ],
  ['ends early without a failure', [{ putusDi: 10 }, { tanpaPanjang: true, putusDi: 70_000 }], [0, 10, 70_000]],
])('a package that %s arrives whole', async (_, semua, dari) => {
  ulah(...semua);
  await pasang();
  expect([utuh(), awalUnduhan()]).toEqual([[true], dari]);
});

test('after five broken tries the next run goes on where they stopped, unless the address has changed', async () => {
  const limaKali = () => ulah(...[1, 2, 3, 4, 5].map((ke) => ({ putusDi: ke * 11_000 })));
  limaKali();
  await expect(pasang()).rejects.toMatchObject({ alasan: 'jaringan' });
  expect(jest.mocked(tunggu).mock.calls.flat()).toEqual([1500, 3000, 4500, 6000]);
  expect(await diCache()).toEqual([NAMA, `${NAMA}.url`]);

  persen = [];
  await pasang();
  expect(awalUnduhan().at(-1)).toBe(55_000);
  expect(Math.min(...persen)).toBeGreaterThanOrEqual(55);

  limaKali();
  await expect(pasang('?b')).rejects.toThrow();
  await pasang('?c');
  expect([utuh(), awalUnduhan().at(-1)]).toEqual([[true, true], 0]);
});

test.each([408, 416, 429, 503])('status %i is tried again', async (status) => {
  tolak(status);
  await pasang();
  expect(utuh()).toEqual([true]);
});

test('the login page of a public Wi-Fi is never given to the installer', async () => {
  const halaman = (times: number) => standIn.server.fail({ path: JALUR, times, how: 'html' });
  halaman(2);
  await pasang();
  expect(utuh()).toEqual([true]);

  halaman(5);
  await expect(pasang('?baru')).rejects.toMatchObject({ alasan: 'tidak-utuh' });
  expect([await diCache(), utuh()]).toEqual([[`${NAMA}.url`], [true]]);
});

test.each<[string, () => unknown, object, number]>([
  ['404', () => tolak(404), { alasan: 'server', message: 'unduhan APK ditolak server (HTTP 404)' }, 1],
  ['503 each time', () => tolak(503, 5), { alasan: 'jaringan', message: 'HTTP 503' }, 5],
  [
    'never a length',
    () => ulah(...Array<UlahUnduhan>(5).fill({ tanpaPanjang: true })),
    { alasan: 'tidak-utuh', message: 'berkas 100000 dari ? byte' },
    5,
  ],
  [
    'a wrong size, then only 503',
    () => {
      ulah({ tanpaPanjang: true });
      jest.mocked(tunggu).mockImplementation(() => Promise.resolve(void tolak(503)));
    },
    { alasan: 'tidak-utuh', message: 'HTTP 503' },
    5,
  ],
  [
    'a storage that runs full',
    () => {
      ulah({ putusDi: 54_000 });
      const penuh = new Error('write failed: ENOSPC');
      jest.mocked(tunggu).mockImplementation(() => Promise.resolve(installerFaults.add(/transfer/, penuh)));
    },
    { alasan: 'ruang' },
    1,
  ],
])('%s ends the run and leaves no package', async (_, siapkan, gagal, permintaan) => {
  siapkan();
  await expect(pasang()).rejects.toMatchObject(gagal);
  expect(standIn.asked()).toHaveLength(permintaan);
  expect([await diCache(), utuh()]).toEqual([[`${NAMA}.url`], []]);
});

test("an installer that doesn't open costs no second download", async () => {
  installerFaults.add(/open/);
  await expect(pasang()).rejects.toMatchObject({ alasan: 'pemasang' });
  installerFaults.clear();
  await pasang();
  expect([utuh(), awalUnduhan()]).toEqual([[true], [0]]);
});

test('two callers share one run, and the installer waits until the user is back', async () => {
  setAppState('background');
  const berjalan = pasang();
  expect(pasang()).toBe(berjalan);
  await until(() => files.info(`${files.cache}${NAMA}.ok`));
  await diCache();
  expect(utuh()).toEqual([]);
  setAppState('active');
  await berjalan;
  expect(utuh()).toEqual([true]);
});

test('the installer never opens over a half-filled form, which would be lost with the old app', async () => {
  const lepas = holdApp();
  const berjalan = pasang();
  await until(() => files.info(`${files.cache}${NAMA}.ok`));
  await diCache();
  expect(utuh()).toEqual([]);
  lepas();
  await berjalan;
  expect(utuh()).toEqual([true]);
});
