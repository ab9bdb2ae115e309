import { act, renderHook } from '@testing-library/react-native';

import { asetJtmApi } from '@/features/aset-jtm/api';
import { rapikanLine } from '@/features/aset-jtm/rekaman';
import { setAppState } from '@/platform/app-state/index.node';
import { setNetworkState } from '@/platform/network/index.node';
import { HttpError } from '@/shared/api/http';
import { getDb } from '@/shared/db/sqlite';
import { DAY_MS } from '@/shared/util/durasi';
import { advance, advanceUntil, stopClock } from '@/testing/clock';
import { hasilBaru, sesiBaru } from '@/testing/inspeksi-rutin';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { Providers } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { inspeksiRutinApi, type PeriodeSesi } from '../api';
import { tambahHasil } from '../kirim/hasil';
import { batalSesi, hapusSesi } from '../kirim/kelola';
import { mulaiSesi, selesaiSesi } from '../kirim/sesi';
import { bacaAktifPerTier, bacaDetail, bacaRingkasan, type DetailSesiServer } from '../rekaman-server';
import { useCakupanInspeksi } from './cakupan';
import { useDetailSesi } from './detail';
import { usePulihkanSesiInspeksi } from './pulihkan';
import { useRiwayatSesi } from './riwayat';
import { useSemestaSegmen } from './semesta';
import { useSesiInspeksi } from './sesi';
import { useSesiAktif } from './sesi-aktif';
import { useFotoMenungguInspeksi, useKirimSesi, useStatusKirimInspeksi } from './status-kirim';

const MULAI = Date.parse('2025-04-10T01:00:00Z');
const wrapper = Providers;
const aktifPerTier = jest.spyOn(inspeksiRutinApi, 'aktifPerTier');
const detail = jest.spyOn(inspeksiRutinApi, 'detail');
let pengguna = 0;
let userId: string;

beforeEach(async () => {
  stopClock(MULAI);
  await emptyPhone();
  // The server is asked for running sessions only once in ten minutes for each user.
  userId = `u${++pengguna}`;
  signIn(userId);
  aktifPerTier.mockReset().mockResolvedValue(bacaAktifPerTier({}));
  detail.mockReset().mockImplementation((id) => Promise.resolve(bacaDetail({ inspeksi: { id, idLaporan: 'P-1' } })));
});
afterEach(() => signIn(null));

const { getState } = useSesiInspeksi;
const PERMINTAAN = { method: 'GET', path: '/', headers: new Headers() };
const TIADA = new HttpError('Tidak ada', PERMINTAAN, { status: 404, data: { error: 'Tidak ada' } });

test('a session that runs on the server runs here too, and of two screens only the later one asks about it', async () => {
  const inspeksi = { id: 's1', tanggalInspeksi: '2025-04-10' };
  aktifPerTier.mockResolvedValue(bacaAktifPerTier({ aktifPerTier: { 1: { inspeksi, hasil: [] } } }));
  const pertama = renderHook(() => useSesiAktif(), { wrapper });
  const kedua = renderHook(() => useSesiAktif(1), { wrapper });
  await advanceUntil(() => kedua.result.current.aktif?.idLaporan === 'P-1');
  expect(pertama.result.current).toMatchObject({ siap: true, aktif: { id: 's1' }, tier: 1 });
  expect(aktifPerTier).toHaveBeenCalledTimes(1);

  const sebelum = detail.mock.calls.length;
  await advance(120_000);
  await advanceUntil(() => detail.mock.calls.length > sebelum);
  expect(detail).toHaveBeenCalledTimes(sebelum + 1);
  kedua.unmount();
  await advance(120_000);
  await advanceUntil(() => detail.mock.calls.length > sebelum + 1);
});

test('a patrol that was ended on another phone no longer runs here, and makes room for the next one', async () => {
  const { id } = await mulaiSesi(sesiBaru({ userId }));
  await getDb().run("UPDATE mutation_queue SET status = 'sync_scheduled'");
  await tambahHasil(await hasilBaru('h1', { sesiId: id }));
  const berikut = { id: 's2', tanggalInspeksi: '2025-04-10' };
  aktifPerTier.mockResolvedValue(bacaAktifPerTier({ aktifPerTier: { 1: { inspeksi: berikut, hasil: [] } } }));
  detail.mockResolvedValue(bacaDetail({ inspeksi: { id, status: 'SELESAI', selesaiAt: '2025-04-10T03:00:00Z' } }));
  renderHook(() => usePulihkanSesiInspeksi(), { wrapper });
  await advanceUntil(() => getState().aktifTier[1]?.id === 's2');
  // What the server has yet to get stays.
  expect(getState().riwayat).toMatchObject([{ id, status: 'SELESAI', hasil: [{ id: 'h1' }] }]);
});

test('a patrol that nobody ended no longer runs when the app is back in front after its last day', async () => {
  const { id } = await mulaiSesi(sesiBaru({ userId }));
  const baris = bacaRingkasan([{ id, status: 'AKTIF', tanggalInspeksi: '2025-04-10' }]);
  jest.spyOn(inspeksiRutinApi, 'daftarSaya').mockResolvedValue(baris);
  const { result } = renderHook(() => ({ ...useSesiAktif(1), daftar: useRiwayatSesi().rows }), { wrapper });
  await advanceUntil(() => result.current.aktif?.id === id && getState().daftarServer?.length);
  act(() => setNetworkState({ isConnected: false }));
  jest.setSystemTime(MULAI + 3 * DAY_MS);
  act(() => setAppState('active'));
  await advanceUntil(() => result.current.aktif === null);
  expect(getState().riwayat).toMatchObject([{ id, status: 'DITUTUP_OTOMATIS' }]);
  expect(result.current.daftar).toMatchObject([{ id, status: 'DITUTUP_OTOMATIS' }]);
});

test.each<[string, () => Promise<DetailSesiServer>, object[]]>([
  ['cancelled', () => Promise.resolve(bacaDetail({ inspeksi: { id: 's1', status: 'DIBATALKAN' } })), [{ id: 's1' }]],
  ['deleted', () => Promise.reject(TIADA), []],
])('who opens a patrol that was %s since finds it so in the list behind it too', async (_, jawab, kini) => {
  const baris = (semua: object[], status: string) =>
    bacaRingkasan(semua.map((satu) => ({ ...satu, status, tanggalInspeksi: '2025-04-09' })));
  jest
    .spyOn(inspeksiRutinApi, 'daftarSaya')
    .mockResolvedValueOnce(baris([{ id: 's1' }], 'SELESAI'))
    .mockResolvedValue(baris(kini, 'DIBATALKAN'));
  const { result } = renderHook(() => useRiwayatSesi(), { wrapper });
  await advanceUntil(() => result.current.rows[0]?.status === 'SELESAI');
  detail.mockImplementation(jawab);
  renderHook(() => useDetailSesi('s1'), { wrapper });
  await advanceUntil(() => result.current.rows[0]?.status !== 'SELESAI');
  expect(result.current.rows).toMatchObject(kini);
});

test('the history shows what only this phone has beside the server’s list', async () => {
  await mulaiSesi(sesiBaru({ userId }));
  const sesi = await selesaiSesi(getState().aktifTier[1]!.id);
  const daftar = bacaRingkasan([
    { id: 'server', tanggalInspeksi: '2025-04-09' },
    { id: 'lama', tanggalInspeksi: '2025-03-31' },
  ]);
  jest.spyOn(inspeksiRutinApi, 'daftarSaya').mockResolvedValue(daftar);
  const { result, rerender } = renderHook((periode: PeriodeSesi) => useRiwayatSesi(periode), {
    wrapper,
    initialProps: { dari: '2025-04-01' },
  });
  await advanceUntil(() => result.current.rows.length === 2);
  expect(result.current.rows).toMatchObject([
    { id: sesi!.id, lokal: true },
    { id: 'server', lokal: false },
  ]);
  expect(getState().daftarServer).toHaveLength(2);

  // A look at another period leaves the phone what it has of this one.
  jest.spyOn(inspeksiRutinApi, 'daftarSaya').mockResolvedValue([]);
  rerender({ dari: '2025-03-01', sampai: '2025-03-31' });
  await advanceUntil(() => getState().daftarServer?.length === 1);
  expect(getState().daftarServer).toMatchObject([{ id: 'server' }]);

  // An answer without a list isn't an empty one.
  jest.spyOn(inspeksiRutinApi, 'daftarSaya').mockResolvedValue(bacaRingkasan(undefined));
  rerender({ dari: '2025-04-02' });
  await advanceUntil(() => result.current.galat !== null);
  expect(result.current.rows).toHaveLength(2);
  expect(getState().daftarServer).toMatchObject([{ id: 'server' }]);

  // Without a signal, a period that nobody has looked at is unknown, and not one without patrols.
  act(() => setNetworkState({ isConnected: false }));
  rerender({ dari: '2025-02-01', sampai: '2025-02-28' });
  expect(result.current).toMatchObject({ rows: [], belumDimuat: true });
  rerender({ dari: '2025-04-03' });
  expect(result.current.belumDimuat).toBe(false);
});

/** Deletes a session without a signal. The server goes on listing it, beside another one. */
async function hapusSaatMasihTerdaftar(): Promise<void> {
  const { id } = await mulaiSesi(sesiBaru({ userId }));
  setNetworkState({ isConnected: false });
  await hapusSesi(id);
  setNetworkState({ isConnected: true });
  const baris = bacaRingkasan([{ id, tanggalInspeksi: '2025-04-10' }, { id: 'lain' }]);
  jest.spyOn(inspeksiRutinApi, 'daftarSaya').mockResolvedValue(baris);
}

test('a session whose deletion the server refuses later is in the history again', async () => {
  await hapusSaatMasihTerdaftar();
  const { result } = renderHook(() => useRiwayatSesi(), { wrapper });
  await advanceUntil(() => result.current.rows.length > 0);
  expect(result.current.rows).toMatchObject([{ id: 'lain' }]);
  await getDb().run("UPDATE mutation_queue SET status = 'failed_permanent' WHERE type = 'inspeksi_rutin.hapus'");
  void result.current.refetch();
  await advanceUntil(() => result.current.rows.length === 2);
});

test('a session whose deletion still waits isn’t in the history again after a restart', async () => {
  await hapusSaatMasihTerdaftar();
  const buka = () => renderHook(() => useRiwayatSesi(), { wrapper });
  const pertama = buka();
  await advanceUntil(() => pertama.result.current.rows.length > 0);
  pertama.unmount();
  testQueryClient.clear();
  signIn(null);
  signIn(userId);
  setNetworkState({ isConnected: false });
  const { result } = buka();
  await advanceUntil(() => result.current.rows.length > 0);
  expect(result.current.rows).toMatchObject([{ id: 'lain' }]);
});

test('what was recorded without a signal shows at once, though the server’s last answers don’t have it', async () => {
  const { id } = await mulaiSesi(sesiBaru({ userId }));
  const [baris] = bacaRingkasan([{ id, status: 'AKTIF', tanggalInspeksi: '2025-04-10', createdByName: 'Sari' }]);
  jest.spyOn(inspeksiRutinApi, 'daftarSaya').mockResolvedValue([baris!]);
  const useLayar = () => ({
    riwayat: useRiwayatSesi().rows,
    detail: useDetailSesi(id),
    kirim: useKirimSesi().get(id),
  });
  const { result } = renderHook(useLayar, { wrapper });
  await advanceUntil(() => result.current.detail.dariServer && result.current.riwayat.length === 1);
  await act(async () => {
    setNetworkState({ isConnected: false });
    await tambahHasil(await hasilBaru('h1', { sesiId: id }));
    await selesaiSesi(id);
  });
  const { riwayat, detail: kini } = result.current;
  expect(riwayat).toMatchObject([{ status: 'SELESAI', jumlahHasil: 1, createdByName: 'Sari', lokal: true }]);
  expect(kini).toMatchObject({ dariServer: false, sesi: { inspeksi: { status: 'SELESAI' }, hasil: [{ id: 'h1' }] } });
  expect(result.current.kirim).toBe('menunggu');
  await getDb().run("UPDATE mutation_queue SET status = 'failed_permanent' WHERE type = 'inspeksi_rutin.hasil'");
  await advanceUntil(() => result.current.kirim === 'ditolak');
  await getDb().run("UPDATE mutation_queue SET status = 'sync_scheduled'");
  await advanceUntil(() => !result.current.kirim);
});

test('what colleagues add to a patrol shows on its open screen, also after the phone’s clock was set back', async () => {
  const { id } = await mulaiSesi(sesiBaru({ userId }));
  const { result } = renderHook(() => useDetailSesi(id), { wrapper });
  await advanceUntil(() => result.current.dariServer);
  jest.setSystemTime(MULAI - DAY_MS);
  const inspeksi = { id, idLaporan: 'P-1', catatan: 'Dari rekan' };
  detail.mockResolvedValue(bacaDetail({ inspeksi }));
  void result.current.refetch();
  await advanceUntil(() => result.current.dariServer && result.current.sesi?.inspeksi.catatan === 'Dari rekan');
});

test('a session that is gone from the server leaves no copy behind', async () => {
  const buka = () => renderHook(() => useDetailSesi('s9', { salinanOffline: true }), { wrapper });
  const salinan = () => getDb().first("SELECT 1 FROM offline_downloads WHERE kind = 'inspeksi_rutin_detail'");
  const pertama = buka();
  await advanceUntil(salinan);
  pertama.unmount();
  testQueryClient.clear();

  let jawab: () => void = () => {};
  detail.mockReturnValue(new Promise((_, gagal) => (jawab = () => gagal(TIADA))));
  const { result } = buka();
  await advanceUntil(() => result.current.dariSalinan);
  expect(result.current).toMatchObject({ sesi: { inspeksi: { id: 's9' } }, salinanDisimpan: expect.any(Number) });
  jawab();
  await advanceUntil(() => result.current.error);
  expect(result.current).toMatchObject({ sesi: null, dariSalinan: false });
  expect(await salinan()).toBeNull();
});

test('a session that somebody deletes while its screen is open doesn’t stay there', async () => {
  const { result } = renderHook(() => useDetailSesi('s9'), { wrapper });
  await advanceUntil(() => result.current.sesi);
  detail.mockRejectedValue(TIADA);
  void result.current.refetch();
  await advanceUntil(() => result.current.error);
  expect(result.current).toMatchObject({ sesi: null, isLoading: false });
});

test('no result passes for sent before the outbox was read for it', async () => {
  const { id: sesiId } = await mulaiSesi(sesiBaru({ userId }));
  await tambahHasil(await hasilBaru('h1', { sesiId }));
  const { result } = renderHook(useStatusKirimInspeksi, { wrapper });
  expect(result.current.terbaca('h1')).toBe(false);
  await advanceUntil(() => result.current.terbaca('h1'));
  expect(result.current.status.get('h1')).toMatchObject({ status: 'pending', type: 'inspeksi_rutin.hasil' });

  await act(async () => void (await tambahHasil(await hasilBaru('h2', { sesiId }))));
  expect(result.current.terbaca('h2')).toBe(false);
  await advanceUntil(() => result.current.status.has('h2'));
  await getDb().run("UPDATE mutation_queue SET status = 'sync_scheduled'");
  await advanceUntil(() => !result.current.status.has('h2'));
  expect(result.current.terbaca('h2')).toBe(true);
});

test('the photo of a refused result is no longer on its way', async () => {
  const { id: sesiId } = await mulaiSesi(sesiBaru({ userId }));
  await tambahHasil(await hasilBaru('h1', { sesiId }));
  const { result } = renderHook(useFotoMenungguInspeksi, { wrapper });
  await advanceUntil(() => result.current === 1);
  await getDb().run("UPDATE mutation_queue SET status = 'failed_permanent' WHERE type = 'inspeksi_rutin.hasil'");
  await advanceUntil(() => result.current === 0);
});

test('a segment that was patrolled here is never due while the app starts, but again once the result is refused', async () => {
  const { id: sesiId } = await mulaiSesi(sesiBaru({ userId }));
  await tambahHasil(await hasilBaru('h1', { sesiId }));
  signIn(null);
  signIn(userId);
  jest.spyOn(inspeksiRutinApi, 'cakupan').mockResolvedValue([]);
  const terlihat = new Set<number | undefined>();
  const { result } = renderHook(
    () => {
      const { data, isLoading } = useCakupanInspeksi(1);
      terlihat.add(data?.length);
      return { kunjungan: data?.length, isLoading };
    },
    { wrapper },
  );
  expect(result.current.isLoading).toBe(true);
  await advanceUntil(() => result.current.kunjungan === 1);
  expect([...terlihat]).toEqual([undefined, 1]);

  await getDb().run("UPDATE mutation_queue SET status = 'failed_permanent' WHERE type = 'inspeksi_rutin.hasil'");
  await advanceUntil(() => result.current.kunjungan === 0);
});

test('without a signal, who was given another unit neither sees the patrols of the old one nor counts his segments by them', async () => {
  const baris = { tanggalInspeksi: '2025-04-10', ulp: 'Lawaro Kota' };
  const daftar = bacaRingkasan([
    { ...baris, id: 'rekan', createdBy: 'u0' },
    { ...baris, id: 'sendiri', createdBy: userId },
  ]);
  jest.spyOn(inspeksiRutinApi, 'daftarWilayah').mockResolvedValue(daftar);
  jest.spyOn(inspeksiRutinApi, 'cakupan').mockResolvedValue([{ saluranId: 's1', tanggalTerakhir: '2025-04-10' }]);
  const useLayar = () => ({ rows: useRiwayatSesi({}, 'wilayah').rows, kunjungan: useCakupanInspeksi(1).data });
  async function buka(siap: (layar: ReturnType<typeof useLayar>) => unknown) {
    const { result, unmount } = renderHook(useLayar, { wrapper });
    await advanceUntil(() => siap(result.current));
    await advance(100);
    const { rows, kunjungan } = result.current;
    unmount();
    testQueryClient.clear();
    return [rows.map(({ id }) => id), kunjungan?.length];
  }
  const lengkap = [['rekan', 'sendiri'], 1];
  expect(await buka(({ rows, kunjungan }) => rows.length && kunjungan)).toEqual(lengkap);
  setNetworkState({ isConnected: false });
  signIn({ id: userId, ulp: 'Lawaro Desa' });
  expect(await buka(({ rows }) => rows.length)).toEqual([['sendiri'], undefined]);
  signIn(userId);
  expect(await buka(({ rows }) => rows.length)).toEqual(lengkap);
});

test('a segment is due again once a leader has cancelled the patrol that visited it', async () => {
  const { id } = await mulaiSesi(sesiBaru({ userId }));
  await tambahHasil(await hasilBaru('h1', { sesiId: id }));
  await selesaiSesi(id);
  jest.spyOn(inspeksiRutinApi, 'cakupan').mockResolvedValue([]);
  const baris = { id, status: 'SELESAI', tanggalInspeksi: '2025-04-10' };
  const daftar = jest.spyOn(inspeksiRutinApi, 'daftarSaya').mockResolvedValue(bacaRingkasan([baris]));
  const { result } = renderHook(() => [useCakupanInspeksi(1).data, useRiwayatSesi()] as const, { wrapper });
  await advanceUntil(() => result.current[0]?.length === 1);
  daftar.mockResolvedValue(bacaRingkasan([{ ...baris, status: 'DIBATALKAN' }]));
  await act(() => result.current[1].refetch());
  await advanceUntil(() => result.current[0]?.length === 0);
});

test('a patrol that a leader has deleted leaves the history and makes its segment due, once the outbox has forgotten it', async () => {
  const { id } = await mulaiSesi(sesiBaru({ userId }));
  await tambahHasil(await hasilBaru('h1', { sesiId: id }));
  await selesaiSesi(id);
  await getDb().run("UPDATE mutation_queue SET status = 'sync_scheduled'");
  jest.spyOn(inspeksiRutinApi, 'cakupan').mockResolvedValue([]);
  jest.spyOn(inspeksiRutinApi, 'daftarSaya').mockResolvedValue(bacaRingkasan([]));
  const { result } = renderHook(() => [useCakupanInspeksi(1).data, useRiwayatSesi()] as const, { wrapper });
  const jumlah = () => [result.current[0]?.length, result.current[1].rows.length];
  await advanceUntil(() => getState().daftarServer && result.current[0]);
  // An answer from before the patrol had arrived says nothing of it.
  expect(jumlah()).toEqual([1, 1]);

  await getDb().run('DELETE FROM mutation_queue');
  await act(() => result.current[1].refetch());
  await advanceUntil(() => jumlah().every((satu) => satu === 0));
});

test('a cancelled session is cancelled on its screen and in the history at once', async () => {
  const { id } = await mulaiSesi(sesiBaru({ userId }));
  const baris = bacaRingkasan([{ id, status: 'AKTIF', tanggalInspeksi: '2025-04-10' }]);
  jest.spyOn(inspeksiRutinApi, 'daftarSaya').mockResolvedValue(baris);
  const useLayar = () => [useDetailSesi(id).sesi?.inspeksi.status, useRiwayatSesi().rows[0]?.status];
  const { result } = renderHook(useLayar, { wrapper });
  await advanceUntil(() => result.current.every(Boolean));
  expect(result.current).toEqual(['AKTIF', 'AKTIF']);
  await act(() => batalSesi(id, 'Salah ULP'));
  await advanceUntil(() => result.current.every((status) => status === 'DIBATALKAN'));
});

test('nobody counts the segments of an area while its lines are still being read', async () => {
  let jawab!: (lines: ReturnType<typeof rapikanLine>[]) => void;
  const katalog = jest.spyOn(asetJtmApi, 'katalog').mockReturnValue(new Promise((resolve) => (jawab = resolve)));
  const { result } = renderHook(() => useSemestaSegmen(), { wrapper });
  await advanceUntil(() => katalog.mock.calls.length > 0);
  await advance(1000);
  expect(result.current).toBeUndefined();
  jawab([rapikanLine({ id: 's1', penyulang: 'Mawar', zona: 'Z1', segmen: 'Seksi 1' })]);
  await advanceUntil(() => result.current !== undefined);
  expect(result.current).toMatchObject([{ id: 's1', tergambar: true }]);
});
