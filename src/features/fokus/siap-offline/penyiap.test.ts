import { jalankanAutoUnduh, unduhRekaman } from '@/features/temuan/unduh-offline';
import { setAppState } from '@/platform/app-state/index.node';
import { files } from '@/platform/files';
import { apiClient } from '@/shared/api/client';
import { HttpError } from '@/shared/api/http';
import { downloadForOffline } from '@/shared/offline/download';
import { cacheDetail } from '@/shared/offline/offline-cache';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';
import { until } from '@/testing/until';

import { siapkanOffline, usePenyiapOffline, type BahanSiap } from './penyiap';
import { useRingkasOfflineFokus } from './ringkas';

jest.mock('@/features/temuan/unduh-offline', () => ({ jalankanAutoUnduh: jest.fn(), unduhRekaman: jest.fn() }));
// The tests count the tries of whole runs.
jest.mock('@/shared/api/coba-dua-kali', () => ({ cobaDuaKali: (minta: () => unknown) => minta() }));
const unduhTemuan = jest.mocked(jalankanAutoUnduh);
const get = jest.spyOn(apiClient, 'get');

const MULAI = Date.parse('2026-01-05T02:00:00Z');
const MENIT = 60_000;
let kini = MULAI;
beforeAll(() => void jest.spyOn(Date, 'now').mockImplementation(() => kini));

beforeEach(async () => {
  kini = MULAI;
  await emptyPhone();
  signIn(null);
  signIn('u1');
  unduhTemuan.mockReset().mockResolvedValue(new Map());
  get.mockReset().mockImplementation((path) => Promise.resolve({ status: 200, data: { id: path.split('/').at(-1) } }));
});

const selesai = () => until(() => usePenyiapOffline.getState().berjalan === 0);
const diminta = () => get.mock.calls.splice(0).map(([path]) => path.split('/').at(-1));

/** Runs to its end. Returns the work orders and the findings that were asked for. */
async function jalan({ wo = [], temuan = [] }: Partial<BahanSiap>) {
  unduhTemuan.mockClear();
  const berhenti = siapkanOffline({ wo, temuan, foto: [] }, { unduh: true });
  await selesai();
  berhenti();
  return { wo: diminta(), temuan: unduhTemuan.mock.calls.flatMap(([{ temuanIdsUnduh }]) => temuanIdsUnduh) };
}

test('a work order is fetched when its copy is missing or six hours old, and a refused one never again', async () => {
  const jawaban = (status: number) =>
    new HttpError('gagal', { method: 'GET', path: '/', headers: new Headers() }, { status, data: {} });
  get.mockRejectedValueOnce(jawaban(404)).mockRejectedValueOnce(jawaban(500));
  const wo = ['hilang', 'gagal', 'baik'];
  expect((await jalan({ wo })).wo).toEqual(wo);
  expect([...usePenyiapOffline.getState().tersimpan]).toEqual(['WO:baik']);

  kini += 4 * MENIT;
  expect((await jalan({ wo })).wo).toEqual([]);
  kini += MENIT;
  expect((await jalan({ wo })).wo).toEqual(['gagal']);
  kini += 355 * MENIT;
  expect((await jalan({ wo })).wo).toEqual(['baik']);
  // The phone's clock was ahead, and is put right.
  kini -= 24 * 60 * MENIT;
  expect((await jalan({ wo })).wo).toEqual(['gagal', 'baik']);

  // What one user may not see may be the next one's task.
  useRingkasOfflineFokus.setState({ ringkas: { tersimpan: 1, total: 3 } });
  signIn('u2');
  expect(useRingkasOfflineFokus.getState().ringkas).toBeNull();
  expect((await jalan({ wo })).wo).toEqual(wo);
});

test('what was refused is tried again once the officer has been given another unit', async () => {
  const headers = new Headers();
  get.mockRejectedValueOnce(new HttpError('gagal', { method: 'GET', path: '/', headers }, { status: 403, data: {} }));
  unduhTemuan.mockResolvedValueOnce(new Map([['b', 'ditolak']]));
  const tugas = { wo: ['a'], temuan: ['b'] };
  expect(await jalan(tugas)).toEqual(tugas);
  expect(await jalan(tugas)).toEqual({ wo: [], temuan: [] });
  signIn({ id: 'u1', ulp: 'Pantai' });
  expect(await jalan(tugas)).toEqual(tugas);
});

test('a finding that failed is tried again after five minutes, and one that the server refuses is not', async () => {
  unduhTemuan.mockResolvedValueOnce(
    new Map([
      ['a', 'gagal'],
      ['b', 'ditolak'],
      ['c', 'tersimpan'],
    ]),
  );
  const temuan = ['a', 'b', 'c'];
  expect((await jalan({ temuan })).temuan).toEqual(temuan);
  expect((await jalan({ temuan })).temuan).toEqual(['c']);
  kini += 5 * MENIT;
  expect((await jalan({ temuan })).temuan).toEqual(['a', 'c']);
});

test('what failed after the phone was put away is tried again as soon as it is taken out', async () => {
  const tugas = { wo: ['a'], temuan: ['b'] };
  setAppState('background');
  get.mockRejectedValueOnce(new Error('Tanpa jaringan'));
  unduhTemuan.mockResolvedValueOnce(new Map([['b', 'gagal']]));
  await jalan(tugas);
  setAppState('active');
  expect(await jalan(tugas)).toEqual(tugas);
});

test('a photo of the list that failed is fetched in the next run', async () => {
  const ambil = jest.spyOn(files, 'download').mockRejectedValueOnce(new Error('Tanpa jaringan')).mockResolvedValue(200);
  const foto = ['https://foto.test/a.jpg', 'https://foto.test/b.jpg'];
  for (const jumlah of [2, 3]) {
    siapkanOffline({ wo: [], temuan: [], foto }, { unduh: true });
    await until(() => ambil.mock.calls.length === jumlah);
  }
  expect(ambil.mock.calls.map(([alamat]) => alamat)).toEqual([...foto, foto[0]]);
  ambil.mockRestore();
});

test('a finding that was only looked at does not count as ready, and another user’s copies never do', async () => {
  await cacheDetail('temuan', 'dilihat', { id: 'dilihat' });
  await downloadForOffline('temuan', 'disimpan', { fetchDetail: () => ({ id: 'disimpan' }) });
  siapkanOffline({ wo: [], temuan: [], foto: [] }, { unduh: false })();
  await jalan({});
  expect([...usePenyiapOffline.getState().tersimpan]).toEqual(['TEMUAN:disimpan']);
  signIn('u2');
  await jalan({});
  expect(usePenyiapOffline.getState().tersimpan.size).toBe(0);
});

test('a stopped run ends with its present record, which the next one fetches again when the run before is over', async () => {
  let jawab = () => {};
  get.mockReturnValueOnce(new Promise((resolve) => (jawab = () => resolve({ status: 200, data: { id: 'a' } }))));
  const berhenti = siapkanOffline({ wo: ['a', 'b'], temuan: ['t'], foto: [] }, { unduh: true });
  await until(() => get.mock.calls.length > 0);
  berhenti();
  siapkanOffline({ wo: ['a', 'c'], temuan: [], foto: [] }, { unduh: true });
  expect(diminta()).toEqual(['a']);
  jawab();
  await selesai();
  expect(diminta()).toEqual(['a', 'c']);
  expect(unduhTemuan.mock.calls.map(([{ temuanIdsUnduh }]) => temuanIdsUnduh)).toEqual([[]]);
});

test('a reference photo that comes slowly holds back neither the other work orders nor the findings', async () => {
  get.mockImplementation((path) =>
    Promise.resolve({ status: 200, data: { id: path.split('/').at(-1), fotoRujukanUrls: ['/foto/1.jpg'] } }),
  );
  let datang = () => {};
  jest.mocked(unduhRekaman).mockReturnValueOnce(new Promise((resolve) => (datang = () => resolve('gagal'))));
  siapkanOffline({ wo: ['a', 'b'], temuan: ['t'], foto: [] }, { unduh: true });
  await until(() => jest.mocked(unduhRekaman).mock.calls.length > 0);
  expect([diminta(), unduhTemuan.mock.calls.length]).toEqual([['a', 'b'], 1]);
  datang();
  await selesai();
});
