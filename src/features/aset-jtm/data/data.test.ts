import { act } from 'react';

import { mulaiSesi, selesaiSesi } from '@/features/inspeksi-rutin/kirim/sesi';
import { setAppState } from '@/platform/app-state/index.node';
import { files } from '@/platform/files';
import { fileFaults } from '@/platform/files/index.node';
import { setNetworkState } from '@/platform/network/index.node';
import { useAuth } from '@/shared/auth/store';
import { DAY_MS, MINUTE_MS } from '@/shared/util/durasi';
import { untilDrawn } from '@/testing/clock';
import { sesiBaru } from '@/testing/inspeksi-rutin';
import { testLine } from '@/testing/jtm';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { deliver, read, show } from '@/testing/replika';
import { signIn } from '@/testing/sign-in';
import { withStandIn } from '@/testing/stand-in';

import { PATH_LINES } from '../api';
import { asetJtmCache } from './berkas';
import { useOpsiKonstruksiPS } from './konstruksi';
import { useAsetJtmLines, useJalurJtmOffline, useKatalogJtm, useSiapkanJalurJtm } from './lines';

const standIn = withStandIn({ data: 'demo', shared: true });
const LINES_DI_ULP = 45;

let nomor = 0;
let userId = '';
const berkas = () => `${files.documents}aset-jtm/lines-u_${nomor}.json`;
const tersimpan = async () => (await asetJtmCache.baca(userId))?.lines.map(({ id }) => id);
const taruh = (umurMs: number) =>
  files.writeText(berkas(), JSON.stringify({ v: 2, disimpan: Date.now() - umurMs, lines: [{ id: 'lama' }] }));
const jawab = (status: number, body: unknown) => standIn.server.fail({ path: PATH_LINES, how: { status, body } });
const pindah = (ulp: string) => useAuth.setState(({ user }) => ({ user: user && { ...user, ulp } }));
const lewatkan = (ms: number) => jest.spyOn(Date, 'now').mockReturnValue(Date.now() + ms);

beforeEach(async () => {
  await emptyPhone();
  testQueryClient.clear();
  // The throttle and the gate are kept for each user while the process lives.
  userId = `u/${++nomor}`;
  standIn.signIn('fajar');
  signIn(userId);
});
afterEach(() => jest.restoreAllMocks());

describe('the file', () => {
  test('is written once an hour, and a failed write keeps the old copy and is tried again', async () => {
    await taruh(0);
    fileFaults.add(/^rename/);
    await asetJtmCache.tulis(userId, [testLine('gagal')]);
    expect(await tersimpan()).toEqual(['lama']);
    fileFaults.clear();
    for (const id of ['pertama', 'kedua']) await asetJtmCache.tulis(userId, [testLine(id)]);
    expect(await tersimpan()).toEqual(['pertama']);
  });

  test.each(['{"v":1,"disimpan":1,"lines":[]}', '{"v":2,"disimpan":"1"}', 'null', '{"kategori":"JTM","lin'])(
    'is no copy when it holds %s',
    async (isi) => {
      await files.writeText(berkas(), isi);
      expect(await asetJtmCache.baca(userId)).toBeNull();
    },
  );

  test('is downloaded once for two callers, and gives the catalogue too', async () => {
    expect(await Promise.all([1, 2].map(() => asetJtmCache.unduhJalurLangsung(userId)))).toEqual([true, true]);
    expect(standIn.asked()).toEqual([`${PATH_LINES}?kategori=JTM`]);
    expect((await asetJtmCache.bacaKatalog(userId))?.katalog).toHaveLength(LINES_DI_ULP);
    await untilDrawn(async () => (await files.list(`${files.documents}aset-jtm/`)).includes(`katalog-u_${nomor}.json`));
  });

  test('counts as missing once the user has another unit, until it is written for that', async () => {
    await asetJtmCache.tulis(userId, [testLine('lama')]);
    await asetJtmCache.tulisKatalog(userId, [testLine('lama'), testLine('lama juga')]);
    pindah('Muara');
    expect([await asetJtmCache.baca(userId), (await asetJtmCache.infoJalur(userId)).ada]).toEqual([null, false]);
    expect(await asetJtmCache.bacaKatalog(userId)).toBeNull();
    await asetJtmCache.tulis(userId, [testLine('baru')]);
    expect(await tersimpan()).toEqual(['baru']);
    expect((await asetJtmCache.bacaKatalog(userId))?.katalog).toHaveLength(1);
    pindah('Kota');
    await asetJtmCache.unduhJalurLangsung(userId);
    expect(await tersimpan()).toHaveLength(LINES_DI_ULP);
  });

  test('is there for the new unit when the user gets that during the download', async () => {
    const { download } = files;
    jest.spyOn(files, 'download').mockImplementationOnce((...isi) => {
      pindah('Muara');
      return download(...isi);
    });
    expect(await asetJtmCache.unduhJalurLangsung(userId)).toBe(true);
    expect(await tersimpan()).toHaveLength(LINES_DI_ULP);
  });

  test.each(['{"lines":[{"id":"baru"}],"kategori":"JTM"}', '{ "kategori": "JTM", "lines": [ { "id": "baru" } ] }'])(
    'gives way to a download that is written as %s',
    async (isi) => {
      await taruh(0);
      jest.spyOn(globalThis, 'fetch').mockResolvedValue(new Response(isi));
      expect(await asetJtmCache.unduhJalurLangsung(userId)).toBe(true);
      expect(await tersimpan()).toEqual(['baru']);
    },
  );

  test.each([
    [500, '{"kategori":"JTM","lines":[]}'],
    [200, '{"pesan":"sedang dalam perbaikan ya","kategori":"JTM","lines":[]}'],
    [200, '{"kategori":"JTM","lines":[{"id":"a"},{"id":"b'],
    [200, '{"kategori":"JTM","lines":[{"id":"a","coords":[[1,2]]}'],
  ])('is kept when a download ends with %s and %s', async (status, isi) => {
    await taruh(0);
    jest.spyOn(globalThis, 'fetch').mockResolvedValue(new Response(isi, { status }));
    expect(await asetJtmCache.unduhJalurLangsung(userId)).toBe(false);
    expect(await tersimpan()).toEqual(['lama']);
    expect(await files.list(`${files.documents}aset-jtm/`)).toHaveLength(1);
  });
});

describe('the lines', () => {
  test('come from the server, and without a signal after a restart from the file', async () => {
    const online = await show(useAsetJtmLines);
    await untilDrawn(async () => online.result.current.lines.length > 0 && (await tersimpan()));
    online.unmount();
    testQueryClient.clear();
    setNetworkState({ isConnected: false });

    const { result } = await show(() => ({ ...useAsetJtmLines(), ...useKatalogJtm() }));
    await untilDrawn(() => result.current.dariCache && result.current.katalog.length > 0);
    expect([result.current.lines.length, result.current.katalog.length]).toEqual([LINES_DI_ULP, LINES_DI_ULP]);
  });

  test('stay those of the copy after an answer without a list', async () => {
    await taruh(0);
    jawab(200, { pesan: 'perbaikan' });
    const { result, unmount } = await show(useAsetJtmLines);
    await untilDrawn(() => result.current.error && !result.current.isLoading);
    expect(result.current.lines.map(({ id }) => id)).toEqual(['lama']);
    unmount();
    await asetJtmCache.tulis(userId, [testLine('penulisan pertama')]);
    expect(await tersimpan()).toEqual(['penulisan pertama']);
  });
});

test('a patrol that was begun in the unit before has its lines until it ends, also after a fresh download', async () => {
  signIn({ id: userId, ulp: 'Tompeha' });
  await asetJtmCache.tulis(userId, [testLine('lama', { ulp: 'Tompeha' })]);
  const { id } = await mulaiSesi(sesiBaru({ userId, ulp: 'Tompeha' }));
  signIn({ id: userId, ulp: 'Lawaro Kota' });
  const lines = async (ulp?: string) => {
    testQueryClient.clear();
    const { result, unmount } = await show(() => useAsetJtmLines({ hemat: true, ulp }));
    await untilDrawn(() => !result.current.isLoading && result.current.lines.length > 0);
    unmount();
    return result.current.lines.length;
  };
  setNetworkState({ isConnected: false });
  expect(await lines('ULP Tompeha')).toBe(1);
  setNetworkState({ isConnected: true });
  await asetJtmCache.unduhJalurLangsung(userId);
  await asetJtmCache.unduhJalurLangsung(userId);
  expect([await lines('ULP Tompeha'), await lines()]).toEqual([1, LINES_DI_ULP]);

  await selesaiSesi(id, null);
  await asetJtmCache.unduhJalurLangsung(userId);
  expect(await lines('ULP Tompeha')).toBe(LINES_DI_ULP);
});

describe('saving data', () => {
  /** Opens a screen, and tells how many downloads it has started once they are over. */
  async function buka(): Promise<number> {
    const unduh = jest.spyOn(asetJtmCache, 'unduhJalurLangsung').mockClear();
    const { result, unmount } = await show(() => useAsetJtmLines({ hemat: true }));
    await untilDrawn(() => !result.current.isLoading);
    await read(() => null);
    await act(() => Promise.all(unduh.mock.results.map(({ value }) => value as unknown)));
    await untilDrawn(() => testQueryClient.isFetching() === 0);
    unmount();
    return unduh.mock.calls.length;
  }

  test.each([
    [DAY_MS - MINUTE_MS, 0],
    [DAY_MS, 1],
    // The phone's date was put back since.
    [-2 * DAY_MS, 1],
  ])('a copy of %i ms is downloaded %i times', async (umur, kali) => {
    await taruh(umur);
    expect([await buka(), await buka()]).toEqual([kali, 0]);
    expect(standIn.asked()).toHaveLength(kali);
  });

  test('who is given another unit gets its lines at once, although others were downloaded a moment ago', async () => {
    expect(await buka()).toBe(1);
    useAuth.setState(({ user }) => ({ user: user && { ...user, ulp: 'Muara' } }));
    testQueryClient.clear();
    expect([await buka(), await buka()]).toEqual([1, 0]);
  });

  test.each([
    ['failed', () => new Response('', { status: 500 })],
    ['proved unreadable', () => new Response('{"kategori":"JTM","lines":[{"id":"a","coords":[]}')],
  ])('a download that %s is tried again after ten minutes', async (_, jawaban) => {
    jest.spyOn(globalThis, 'fetch').mockResolvedValueOnce(jawaban());
    expect([await buka(), await buka()]).toEqual([1, 0]);
    lewatkan(10 * MINUTE_MS + 1000);
    expect(await buka()).toBe(1);
    expect(await tersimpan()).toHaveLength(LINES_DI_ULP);
  });

  test('a download that broke off because the phone was put away begins anew when it is taken out', async () => {
    jest.spyOn(globalThis, 'fetch').mockResolvedValueOnce(new Response('', { status: 500 }));
    setAppState('background');
    expect(await buka()).toBe(1);
    setAppState('active');
    expect(await buka()).toBe(1);
  });

  test('a failed download is tried again once the phone’s clock, which was ahead, is put right', async () => {
    jest.spyOn(globalThis, 'fetch').mockResolvedValueOnce(new Response('', { status: 500 }));
    expect([await buka(), await buka()]).toEqual([1, 0]);
    lewatkan(-2 * DAY_MS);
    expect(await buka()).toBe(1);
  });

  test('a screen that stays open after a failed download gets the lines ten minutes later', async () => {
    jest.spyOn(globalThis, 'fetch').mockResolvedValueOnce(new Response('', { status: 500 }));
    const unduh = jest.spyOn(asetJtmCache, 'unduhJalurLangsung');
    const berkala = jest.spyOn(globalThis, 'setInterval');
    const { result, unmount } = await show(() => useAsetJtmLines({ hemat: true }));
    await untilDrawn(() => unduh.mock.results.length === 1);
    await act(() => unduh.mock.results[0]!.value as Promise<unknown>);
    const menitBerikut = () => berkala.mock.calls.forEach(([kerja, jeda]) => jeda === MINUTE_MS && kerja());

    menitBerikut();
    expect(unduh).toHaveBeenCalledTimes(1);
    lewatkan(10 * MINUTE_MS + 1000);
    menitBerikut();
    await untilDrawn(() => result.current.lines.length === LINES_DI_ULP);
    unmount();
  });
});

test('the patrol’s screen gets a missing copy by itself, and a failed download by hand is told', async () => {
  const { result, unmount } = await show(() => {
    useSiapkanJalurJtm();
    return useJalurJtmOffline();
  });
  await untilDrawn(() => result.current.ada);
  jawab(500, {});
  const { unduh } = result.current;
  unmount();
  await expect(unduh()).rejects.toThrow('Jalur JTM gagal diunduh');
});

test('who gets another unit while the app runs gets the lines there too', async () => {
  const ada = async () => (await asetJtmCache.infoJalur(userId)).ada;
  const unduh = jest.spyOn(asetJtmCache, 'unduhJalurLangsung');
  const { unmount } = await show(useSiapkanJalurJtm);
  await untilDrawn(() => unduh.mock.results[0]?.value as Promise<boolean> | undefined);
  act(() => pindah('Muara'));
  expect(await ada()).toBe(false);
  await untilDrawn(ada);
  unmount();
});

test('lines that were downloaded by hand reach the screen that had none', async () => {
  jest.spyOn(globalThis, 'fetch').mockResolvedValueOnce(new Response('', { status: 500 }));
  const otomatis = jest.spyOn(asetJtmCache, 'unduhJalurLangsung');
  const { result, unmount } = await show(() => ({
    ...useAsetJtmLines({ hemat: true }),
    unduh: useJalurJtmOffline().unduh,
  }));
  await untilDrawn(() => otomatis.mock.results.length === 1);
  await act(async () => expect(await otomatis.mock.results[0]!.value).toBe(false));
  await act(() => result.current.unduh());
  await untilDrawn(() => result.current.lines.length === LINES_DI_ULP);
  unmount();
});

test('overhead lines fall back on the old list of construction types', async () => {
  await deliver('master_dropdown', [
    { nama: 'jtm_konstruksi', values: '["A"," A ",{"label":"B"},3]' },
    { nama: 'jtm_konstruksi_sktm', data: '["C"]' },
    { nama: 'jtm_konstruksi_skutm', values: 'rusak' },
  ]);
  expect(Object.fromEntries((await read(useOpsiKonstruksiPS)).perKategori)).toEqual({
    SUTM: ['A', 'B'],
    SKUTM: [],
    SKTM: ['C'],
  });
});
