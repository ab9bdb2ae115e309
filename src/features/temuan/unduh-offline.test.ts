import { QueryClientProvider } from '@tanstack/react-query';
import { renderHook, waitFor } from '@testing-library/react-native';
import { createElement, type PropsWithChildren } from 'react';

import { useAuth } from '@/shared/auth/store';
import { getDb, resetDbConnection } from '@/shared/db/sqlite';
import { editLaporan } from '@/shared/laporan/edit';
import { endpointForKind } from '@/shared/offline/server-record';
import { getOfflineData, isSaved, savedIds } from '@/shared/offline/service';
import { listKind, writeCache } from '@/shared/offline/write-cache';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { signIn } from '@/testing/sign-in';
import { withStandIn } from '@/testing/stand-in';

import { useTemuanDetail } from './data';
import { jalankanAutoUnduh, TIDAK_MENGUNDUH, type KemajuanUnduh } from './unduh-offline';

Object.assign(globalThis, { IS_REACT_NATIVE_TEST_ENVIRONMENT: true });
const standIn = withStandIn({ data: 'demo', shared: true });

/** Three findings, of which the first has a ROW report. */
function daftar() {
  const { state } = standIn.server;
  const [laporan] = state.laporan['eksekusi-row'].values();
  const ids = [...state.temuan.keys()].slice(0, 3) as [string, string, string];
  laporan!.temuanId = ids[0];
  return { ids, laporanId: laporan!.id };
}
const diminta = (id: string) => standIn.asked().filter((path) => path.endsWith(id)).length;

beforeEach(async () => {
  await emptyPhone();
  standIn.signIn('fajar');
});
afterAll(resetDbConnection);

test('findings are saved with their reports; those that were saved or tried are passed over', async () => {
  const { ids, laporanId } = daftar();
  standIn.server.fail({ path: endpointForKind('temuan', ids[1]), how: { status: 404 } });
  standIn.server.fail({ path: endpointForKind('temuan', ids[2]), how: { status: 500 }, times: 2 });
  const kemajuan: KemajuanUnduh[] = [];
  const lewati = new Set<string>();
  const unduh = () =>
    jalankanAutoUnduh({ temuanIdsUnduh: [...ids, ids[0]], lewati, onKemajuan: (satu) => kemajuan.push(satu) });

  expect([...(await unduh())]).toEqual([
    [ids[0], 'tersimpan'],
    [ids[1], 'ditolak'],
    [ids[2], 'gagal'],
  ]);
  expect(kemajuan.map(({ done }) => done)).toEqual([0, 1, 2, 3, 0]);
  expect(kemajuan.at(-1)).toBe(TIDAK_MENGUNDUH);
  expect(await isSaved('eksekusi_row', laporanId)).toBe(true);
  expect((await unduh()).size).toBe(0);

  // The next visit of the screen tries again what isn't saved, a tap on the button everything.
  expect([...(await jalankanAutoUnduh({ temuanIdsUnduh: ids, lewati: new Set() })).keys()]).toEqual(ids.slice(1));
  const sebelum = diminta(laporanId);
  expect((await jalankanAutoUnduh({ temuanIdsUnduh: ids })).size).toBe(3);
  expect(diminta(laporanId) - sebelum).toBe(1);
});

test('a finding that a gateway refuses is asked for again a second later', async () => {
  const [id] = daftar().ids;
  standIn.server.fail({ path: endpointForKind('temuan', id), how: { status: 429 } });
  expect([...(await jalankanAutoUnduh({ temuanIdsUnduh: [id] })).values()]).toEqual(['tersimpan']);
  const [pertama, kedua] = standIn.server.ledger.received.filter(({ path }) => path === endpointForKind('temuan', id));
  expect(kedua!.at - pertama!.at).toBeGreaterThan(990);
});

const wrapper = ({ children }: PropsWithChildren) =>
  createElement(QueryClientProvider, { client: testQueryClient }, children);

test('while a weak signal brings no answer, a finding shows as the phone has it, and then as the server does', async () => {
  const [id] = daftar().ids;
  await jalankanAutoUnduh({ temuanIdsUnduh: [id] });
  const temuan = standIn.server.state.temuan.get(id)!;
  const { deskripsi } = temuan;
  temuan.deskripsi = 'Sudah dipangkas warga';
  standIn.server.fail({ path: endpointForKind('temuan', id), how: { lateMs: 6000 } });
  const tampil = new Set<unknown>();
  const { unmount } = renderHook(() => void tampil.add(useTemuanDetail(id).data?.deskripsi), { wrapper });
  await waitFor(() => expect([...tampil]).toEqual([undefined, deskripsi, temuan.deskripsi]), { timeout: 60_000 });
  unmount();
  testQueryClient.clear();
});

test.each(['a form has read', 'stands in a list that was read'])(
  'a finding that %s is there for a form without a signal',
  async (asal) => {
    const [, id] = daftar().ids;
    const buka = () => renderHook(() => useTemuanDetail(id), { wrapper });
    if (asal === 'a form has read') {
      const pertama = buka();
      await waitFor(async () => expect(await getOfflineData('temuan', id)).not.toBeNull());
      pertama.unmount();
      testQueryClient.clear();
    } else {
      const data = standIn.server.state.temuan.get(id);
      await writeCache(
        getDb(),
        useAuth.getState().user!.id,
        [{ kind: listKind('temuan'), resourceId: id, data }],
        Date.now(),
      );
    }
    const pulih = standIn.server.fail({ path: endpointForKind('temuan', id), how: 'drop-before', times: 9 });
    const { result, unmount } = buka();
    await waitFor(() => expect(result.current.data).toMatchObject({ id }));
    unmount();
    testQueryClient.clear();
    pulih();
  },
);

test('a gateway’s 404 neither gives a finding up nor hides its copy, with the correction that waits', async () => {
  const [id] = daftar().ids;
  const unduh = async () => (await jalankanAutoUnduh({ temuanIdsUnduh: [id] })).get(id);
  expect(await unduh()).toBe('tersimpan');

  const pulih = standIn.server.fail({
    path: endpointForKind('temuan', id),
    how: { status: 404, body: '<title>Not found</title>' },
    times: 9,
  });
  expect(await unduh()).toBe('gagal');
  const changes = { deskripsi: 'Tiang patah' };
  await editLaporan({ modul: 'temuan', laporanId: id, changes, noWait: true });
  const { result, unmount } = renderHook(() => useTemuanDetail(id), { wrapper });
  await waitFor(() => expect(result.current.data).toMatchObject({ id, ...changes }));
  unmount();
  pulih();
});

test.each<[string, () => void, boolean]>([
  ['it is told to', () => {}, true],
  ['another user signs in', () => signIn('u2'), false],
])('a run ends before the next finding when %s', async (_name, terjadi, batal) => {
  const { ids } = daftar();
  let mulai = false;
  const onKemajuan = ({ done }: KemajuanUnduh) => {
    if (done !== 1 || mulai) return;
    mulai = true;
    terjadi();
  };
  const hasil = await jalankanAutoUnduh({
    temuanIdsUnduh: ids,
    lewati: new Set(),
    batal: () => batal && mulai,
    onKemajuan,
  });
  expect([...hasil.keys()]).toEqual(ids.slice(0, 1));
  standIn.signIn('fajar');
  expect([...(await savedIds('temuan'))]).toEqual(ids.slice(0, 1));
});
