import { QueryClient, QueryClientProvider, useQuery } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react-native';

import { setAppState } from '@/platform/app-state/index.node';
import { apiClient } from '@/shared/api/client';
import { HttpError } from '@/shared/api/http';
import { useAuth } from '@/shared/auth/store';
import { getDb } from '@/shared/db/sqlite';
import { formDraft } from '@/shared/form/draft';
import { useNetStore } from '@/shared/network/net';
import { tanpaJawaban } from '@/shared/network/tanpa-jawaban';
import { cacheDetail, removeCached } from '@/shared/offline/offline-cache';
import { advance, stopClock } from '@/testing/clock';
import { setSinyal, simpanRow } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';

import { editLaporan } from './edit';
import { buangDariHp } from './hapus';
import { salinNomor } from './nomor-salinan';
import { useOfflineFirst } from './use-offline-first';
import { useOfflineFirstList } from './use-offline-first-list';

const kind = 'eksekusi_row';
const ubah = (laporanId: string) =>
  editLaporan({ modul: kind, laporanId, changes: { jumlah: 7 }, ajukanDari: 'DRAFT', noWait: true });

beforeEach(async () => {
  await emptyPhone();
  signIn('u1');
});
afterEach(() => jest.useRealTimers());

describe('one record', () => {
  const baca = (get: (id: string) => Promise<object>, id = 'a') =>
    renderHook((resourceId: string) => useOfflineFirst({ kind, resourceId, httpFetch: () => get(resourceId) }), {
      initialProps: id,
    });

  test('never shows under another id, however late its answer comes', async () => {
    let jawab = (_: object) => {};
    const terlambat = new Promise((resolve) => (jawab = resolve));
    const get = jest
      .fn()
      .mockResolvedValueOnce({ id: 'a' })
      .mockReturnValueOnce(terlambat)
      .mockRejectedValue(new Error('gagal'));
    const { result, rerender } = baca(get);
    await waitFor(() => expect(result.current.source).toBe('http'));
    act(() => void result.current.refresh());
    await waitFor(() => expect(get).toHaveBeenCalledTimes(2));

    rerender('b');
    expect(result.current).toMatchObject({ data: undefined, isLoading: true });
    await waitFor(() => expect(result.current.error).toEqual(new Error('gagal')));
    jawab({ id: 'a' });
    await act(() => terlambat);
    expect(result.current).toMatchObject({ data: undefined, source: 'none' });
  });

  test('is read again when the app returns to the front: somebody may have decided about it meanwhile', async () => {
    const get = jest
      .fn()
      .mockResolvedValueOnce({ id: 'a', status: 'PENDING' })
      .mockResolvedValue({ id: 'a', status: 'REJECT' });
    const { result } = baca(get);
    await waitFor(() => expect(result.current.data).toMatchObject({ status: 'PENDING' }));
    act(() => ['background', 'active'].forEach((keadaan) => setAppState(keadaan as 'active')));
    await waitFor(() => expect(result.current.data).toMatchObject({ status: 'REJECT' }));
    expect(get).toHaveBeenCalledTimes(2);
  });

  test.each([
    ['stays on the screen when the signal goes, also if a full phone couldn’t keep it', undefined, true],
    ['goes from the screen when the server has lost it', { status: 404, data: {} }, false],
  ])('%s', async (_name, jawaban, tetap) => {
    const gagal = new HttpError('gagal', { method: 'GET', path: '/', headers: new Headers() }, jawaban);
    const { result } = baca(jest.fn().mockResolvedValueOnce({ id: 'a' }).mockRejectedValue(gagal));
    await waitFor(() => expect(result.current.source).toBe('http'));
    const { data } = result.current;
    await removeCached(kind, 'a');
    await act(() => result.current.refresh());
    expect(result.current).toMatchObject(tetap ? { error: null, httpError: gagal } : { error: gagal });
    expect(result.current.data).toBe(tetap ? data : undefined);
  });

  test('keeps its identity when it is read again unchanged, and shows a change as soon as that is queued', async () => {
    const { result } = baca((id) => Promise.resolve({ laporan: { id, status: 'DRAFT', jumlah: 3 }, items: [1] }));
    await waitFor(() => expect(result.current.source).toBe('http'));
    const { data, refresh } = result.current;
    await act(refresh);
    expect(result.current.data).toBe(data);

    await act(() => ubah('a'));
    await waitFor(() =>
      expect(result.current.data).toEqual({ laporan: { id: 'a', status: 'PENDING', jumlah: 7 }, items: [1] }),
    );
  });

  test('that was refused in an offline session is read again once there is one of the server', async () => {
    signIn('u1', { sesiServer: false });
    const { result } = baca((id) =>
      useAuth.getState().sesiServer ? Promise.resolve({ id }) : Promise.reject(new Error('401')),
    );
    await waitFor(() => expect(result.current.error).toEqual(new Error('401')));
    act(() => signIn('u1'));
    await waitFor(() => expect(result.current.source).toBe('http'));
  });

  test('that only the outbox knows is asked for less and less often, until the server has it', async () => {
    const id = await simpanRow();
    await removeCached(kind, id);
    stopClock(0);
    const saat = new Set<number>();
    const { result } = baca(() => {
      saat.add(Date.now());
      return Date.now() < 50_000 ? Promise.reject(new Error('belum ada')) : Promise.resolve({ id });
    }, id);
    for (let detik = 0; detik < 120; detik++) await advance(detik && 1000);
    expect([...saat]).toEqual([0, 2000, 10_000, 26_000, 56_000]);
    expect(result.current.source).toBe('http');
  });
});

describe('a list', () => {
  type Baris = { id: string; status: string; tanggal?: string };
  const server: Baris[] = [
    { id: 's1', status: 'DRAFT' },
    { id: 's2', status: 'CLOSED' },
  ];
  const bulanIni = ({ tanggal }: Baris) => tanggal === '2026-02-01';
  const daftar = () =>
    renderHook(() =>
      useOfflineFirstList({
        kind,
        items: server,
        dibaca: Date.now(),
        getId: (row) => row.id,
        userId: 'u1',
        draftModule: 'eksekusi-row',
        filterCached: bulanIni,
      }),
    );

  test('has drafts, queued reports, the server’s rows with their waiting changes, and offline the copies of its period', async () => {
    await cacheDetail(kind, 'c1', { id: 'c1', status: 'CLOSED', tanggal: '2026-02-01' });
    await cacheDetail(kind, 'c2', { id: 'c2', status: 'CLOSED', tanggal: '2025-02-01' });
    const draftId = await formDraft.save('eksekusi-row', 'u1', { title: 'a', data: {} });
    const baru = await simpanRow();
    await ubah('s1');
    signIn('u2');
    await simpanRow();
    signIn('u1');
    setSinyal(false);

    const { result } = daftar();
    await waitFor(() => expect(result.current).toMatchObject({ draftCount: 1, pendingCount: 1, cachedCount: 1 }));
    expect(result.current.items).toMatchObject([
      { id: `draft:${draftId}`, status: 'DRAFT', createdBy: 'u1' },
      { id: baru, status: 'PENDING', __pending: true },
      { id: 's1', status: 'PENDING', jumlah: 7 },
      { id: 's2' },
      { id: 'c1', __cached: true },
    ]);
    expect(result.current.items[3]).toBe(server[1]);

    act(() => setSinyal(true));
    await waitFor(() => expect(result.current.cachedCount).toBe(0));
    // A signal that carries no data is as good as none.
    act(() => useNetStore.setState({ isInternetReachable: false }));
    await waitFor(() => expect(result.current.cachedCount).toBe(1));
  });

  test('keeps a new report that the server has refused, whatever its period, until its officer has dealt with it', async () => {
    const id = await simpanRow();
    const { result } = daftar();
    await waitFor(() => expect(result.current.items[0]).toMatchObject({ id, status: 'PENDING' }));
    await getDb().run("UPDATE mutation_queue SET status = 'failed_permanent'");
    act(() => void result.current.refresh());
    await waitFor(() => expect(result.current.items[0]).toMatchObject({ id, status: 'DRAFT', __ditolak: true }));
    await act(() => ubah(id));
    await waitFor(() => expect(result.current.items[0]).toMatchObject({ id, jumlah: 7, __ditolak: true }));

    // Its form was opened again, and the app ended before the report had left the outbox.
    const draftId = await formDraft.save('eksekusi-row', 'u1', { title: 'a', data: {}, laporanId: id });
    act(() => void result.current.refresh());
    await waitFor(() => expect(result.current.items).toMatchObject([{ id: `draft:${draftId}` }, ...server]));
    await formDraft.remove('eksekusi-row', 'u1', draftId);
    await buangDariHp({ modul: kind, laporanId: id });
    act(() => void result.current.refresh());
    await waitFor(() => expect(result.current.items).toBe(server));
  });

  test.each([
    ['before it was read holds that already, and what came after it', 0, 'DRAFT'],
    ['after it was read still shows it', -60_000, 'PENDING'],
  ])('whose change the server has accepted %s', async (_name, selisih, status) => {
    await ubah('s1');
    await getDb().run("UPDATE mutation_queue SET status = 'sync_scheduled', updated_at = ?", [Date.now()]);
    const dibaca = Date.now() + selisih;
    const { result } = renderHook(() =>
      useOfflineFirstList({ kind, items: server, dibaca, getId: (row) => row.id, userId: 'u1' }),
    );
    await act(() => new Promise((resolve) => setTimeout(resolve, 50)));
    await waitFor(() => expect(result.current.items[0]).toMatchObject({ id: 's1', status }));
  });

  test('without a signal has what was accepted since it was read, also once the outbox has forgotten that', async () => {
    const dibaca = Date.now() - 60_000;
    await cacheDetail(kind, 's1', { id: 's1', jumlah: 7 });
    await cacheDetail(kind, 's2', { id: 's2', jumlah: 7 }, { dibaca: dibaca - 1 });
    const { result } = renderHook(() =>
      useOfflineFirstList({ kind, items: server, dibaca, getId: (row) => row.id, userId: 'u1' }),
    );
    act(() => setSinyal(false));
    await waitFor(() => expect(result.current.items).toMatchObject([{ ...server[0], jumlah: 7 }, server[1]!]));
    expect(result.current.items[1]).toBe(server[1]);
  });

  test('whose new report the server has accepted just before the signal went has its number', async () => {
    const id = await simpanRow();
    await getDb().run("UPDATE mutation_queue SET status = 'sync_scheduled'");
    jest.spyOn(apiClient, 'get').mockResolvedValueOnce({ status: 200, data: { laporan: { id, idLaporan: 'ROW-1' } } });
    await salinNomor(kind, id);
    setSinyal(false);
    const { result } = renderHook(() =>
      useOfflineFirstList<Baris>({ kind, items: undefined, dibaca: undefined, getId: (row) => row.id, userId: 'u1' }),
    );
    await waitFor(() => expect(result.current.items).toMatchObject([{ id, idLaporan: 'ROW-1' }]));
    expect(result.current.pendingCount).toBe(0);
  });

  test.each([
    ['a moment ago has it before the server lists it', 1000, 1],
    ['a minute before it was read lacks it once a colleague has deleted it', 60_000, 0],
  ])('whose new report the server has accepted %s', async (_name, sejak, banyak) => {
    await simpanRow();
    await getDb().run("UPDATE mutation_queue SET status = 'sync_scheduled', updated_at = ?", [Date.now()]);
    const dibaca = Date.now() + sejak;
    const { result } = renderHook(() =>
      useOfflineFirstList({ kind, items: server, dibaca, getId: (row) => row.id, userId: 'u1' }),
    );
    await act(() => new Promise((resolve) => setTimeout(resolve, 50)));
    await waitFor(() => expect(result.current.pendingCount).toBe(banyak));
  });

  test.each([
    ['has failed', true],
    ['cannot run, as in an offline session', false],
  ])('has its copies also with a signal while the read %s, until there is an answer', async (_name, enabled) => {
    await cacheDetail(kind, 'c1', { id: 'c1' });
    const client = new QueryClient();
    const queryFn = () => Promise.reject(new Error('sibuk'));
    const { result } = renderHook(
      () => {
        const kueri = useQuery<Baris[]>({ queryKey: [kind], queryFn, enabled, retry: false });
        return useOfflineFirstList({
          kind,
          items: kueri.data,
          dibaca: kueri.dataUpdatedAt,
          tanpaServer: tanpaJawaban(kueri),
          getId: (row) => row.id,
          userId: 'u1',
        });
      },
      { wrapper: ({ children }) => <QueryClientProvider client={client}>{children}</QueryClientProvider> },
    );
    await waitFor(() => expect(result.current.items).toMatchObject([{ id: 'c1', __cached: true }]));
    act(() => void client.setQueryData([kind], server));
    await waitFor(() => expect(result.current.items).toBe(server));
    client.clear();
  });

  test('follows the outbox, and stays the same list while that is unchanged', async () => {
    stopClock();
    const { result } = daftar();
    await advance();
    expect(result.current.items).toBe(server);

    await act(() => simpanRow());
    await advance();
    const { items } = result.current;
    expect(items).toHaveLength(3);
    await advance(60_000);
    expect(result.current.items).toBe(items);
  });
});
