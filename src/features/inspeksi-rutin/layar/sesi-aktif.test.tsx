import { act, fireEvent, renderHook, screen, within } from '@testing-library/react-native';
import { router } from 'expo-router';
import { Text } from 'react-native';

import { asetJtmApi } from '@/features/aset-jtm/api';
import { rapikanLine } from '@/features/aset-jtm/rekaman';
import { rowToAsetGardu } from '@/features/gardu/rekaman';
import { setNetworkState } from '@/platform/network/index.node';
import { apiClient } from '@/shared/api/client';
import { getDb } from '@/shared/db/sqlite';
import { formDraft } from '@/shared/form/draft';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { enqueueMutation } from '@/shared/mutation-queue/queue/enqueue';
import { writeCache } from '@/shared/offline/write-cache';
import { hariIniLokal } from '@/shared/util/hari';
import { todayWita } from '@/shared/util/wita';
import { advance, advanceUntil, stopClock, untilDrawn } from '@/testing/clock';
import { hasilBaru, sesiBaru, testHasil, testItem, testSesi } from '@/testing/inspeksi-rutin';
import { layOutHeader } from '@/testing/layout';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { Providers, renderPiece, renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { inspeksiRutinApi } from '../api';
import { TUJUAN_KOSONG } from '../aturan/tujuan';
import { PemulihSesiInspeksi } from '../bagian/PemulihSesiInspeksi';
import { KartuGarduPeta } from '../bagian/sesi/KartuGarduPeta';
import { SesiAktif } from '../bagian/sesi/SesiAktif';
import { bacaSalinanAmbang, useAmbangTier2 } from '../data/ambang';
import { useSesiInspeksi } from '../data/sesi';
import { judulDraf } from '../form/draf';
import { tambahHasil } from '../kirim/hasil';
import { mulaiSesi, selesaiSesi } from '../kirim/sesi';
import { bacaAktifPerTier, bacaDetail, bacaRingkasan } from '../rekaman-server';
import { LayarInspeksiPenyulang } from './LayarInspeksiPenyulang';
import { SesiAktifScreen } from './SesiAktifScreen';

const tampak = (teks: string | RegExp) => screen.findByText(teks);

async function tekan(name: string | RegExp): Promise<void> {
  const tombol = (await screen.findAllByRole('button', { name })).at(-1);
  await act(() => Promise.resolve(fireEvent.press(tombol!)));
}

const layar = (teks: string) => () => <Text>{teks}</Text>;
const aktif = () => useSesiInspeksi.getState().aktifTier;

afterEach(() => signIn(null));
beforeEach(async () => {
  jest.useRealTimers();
  await emptyPhone();
  setNetworkState({ isConnected: false, isInternetReachable: false, type: 'none' });
  signIn({ id: 'u1', role: 'INSPEKSI', up3: 'Utara', ulp: 'Kota' });
});

test('without a signal, a link starts a patrol with its target, and a double tap starts one', async () => {
  const tujuan = { up3: null, ulp: null, penyulang: 'MAWAR', zona: null, segmen: null };
  renderScreen(<LayarInspeksiPenyulang tier={1} tujuan={tujuan} />, {
    routes: { 'inspeksi-rutin/sesi': layar('Sesi') },
  });
  layOutHeader();
  await tampak('Mulai sesi patroli');
  const [tombol] = await screen.findAllByRole('button', { name: 'Mulai sesi' });
  act(() => {
    fireEvent.press(tombol!);
    fireEvent.press(tombol!);
  });
  await tampak('Sesi');
  expect(aktif()[1]).toMatchObject({ ulp: 'Kota', up3: 'Utara', penyulangTujuan: 'MAWAR', tier: 1, alat: [] });
  expect((await getMutations()).map(({ type }) => type)).toEqual(['inspeksi_rutin.mulai']);
});

test('a month that this phone has never read has no patrols to count, and isn’t called empty', async () => {
  renderScreen(<LayarInspeksiPenyulang tier={1} />);
  layOutHeader();
  fireEvent.press(await screen.findByRole('tab', { name: 'Rekap' }));
  await tampak('Sesi pada periode ini belum dimuat.');
  expect(screen.queryByText(/^(Semua|Salinan terakhir)/)).toBeNull();
});

test('figures that a weak signal keeps away say why they are missing', async () => {
  setNetworkState({ isConnected: true, isInternetReachable: true, type: 'cellular' });
  signIn({ id: 'u5', role: 'INSPEKSI', up3: 'Utara', ulp: 'Kota' });
  jest.spyOn(inspeksiRutinApi, 'aktifPerTier').mockResolvedValue(bacaAktifPerTier({}));
  jest.spyOn(inspeksiRutinApi, 'daftarSaya').mockRejectedValue(new Error('Server sedang sibuk'));
  renderScreen(<LayarInspeksiPenyulang tier={1} />);
  layOutHeader();
  await tampak('Server sedang sibuk');
});

test('who asks for a patrol of one feeder while that of another runs is told which one he is in', async () => {
  signIn({ id: 'u1', role: 'INSPEKSI', up3: 'Utara', ulp: 'Kota' });
  await mulaiSesi(sesiBaru({ penyulangTujuan: 'MAWAR' }));
  renderScreen(<LayarInspeksiPenyulang tier={1} tujuan={{ ...TUJUAN_KOSONG, penyulang: 'MELATI' }} />, {
    routes: { 'inspeksi-rutin/sesi': layar('Sesi') },
  });
  await tampak('Sesi');
  await tampak('Patroli MAWAR masih berjalan');
  await tekan('OK');
});

test('an account without a UP3 is told why it can’t start a patrol', async () => {
  signIn({ id: 'u1', role: 'INSPEKSI', up3: null, ulp: 'Kota' });
  renderScreen(<LayarInspeksiPenyulang tier={1} tujuan={TUJUAN_KOSONG} />);
  layOutHeader();
  await tampak(/^Akun Anda belum punya UP3/);
  expect(screen.getByRole('button', { name: 'Pilih ULP dulu' })).toBeDisabled();
});

test('a finished patrol is left with its note, whatever the other tier does', async () => {
  const { id } = await mulaiSesi(sesiBaru());
  await tambahHasil({ ...(await hasilBaru('h1')), sesiId: id });
  await mulaiSesi(sesiBaru({ tier: 2, alat: ['PD'] }));
  renderScreen(<SesiAktifScreen />, { url: '/sesi', routes: { 'inspeksi-rutin/index': layar('Beranda') } });
  layOutHeader();
  await tampak('1 hasil · 1 segmen');
  await tekan('Selesai sesi');
  await tampak(/^1 hasil akan dikirim bersama sesi ini/);
  fireEvent.changeText(screen.getByPlaceholderText('Catatan sesi (opsional)'), ' Hujan ');
  await tekan('Selesai sesi');
  await tampak('Beranda');
  expect(aktif()).toMatchObject({ 1: null, 2: { tier: 2 } });
  expect(useSesiInspeksi.getState().riwayat).toMatchObject([{ id, status: 'SELESAI', catatan: 'Hujan' }]);
});

test('who ends a patrol while the app has kept a result that was never saved is told so, and led to its form', async () => {
  const { id } = await mulaiSesi(sesiBaru());
  await formDraft.save('hasil-patroli', 'u1', { title: judulDraf({ jenis: 'baru', sesiId: id }), data: {} });
  renderScreen(<SesiAktifScreen />, { url: '/sesi', routes: { 'inspeksi-rutin/hasil': layar('Form') } });
  layOutHeader();
  await tampak('0 hasil · 0 segmen');
  await tekan('Selesai sesi');
  fireEvent.press(await tampak(/^Isian hasil terakhir belum tersimpan/));
  await tampak('Form');
  expect(aktif()[1]).toMatchObject({ id });
});

test('a patrol that was left running overnight says which day its results count for', async () => {
  const masihBerjalan = /^Patroli Rabu, 30 Desember 2026 masih berjalan/;
  stopClock(new Date('2026-12-30T23:58:00+08:00'));
  await mulaiSesi(sesiBaru());
  renderScreen(<SesiAktifScreen tier="1" />, { url: '/sesi' });
  layOutHeader();
  await advanceUntil(() => screen.queryByText('0 hasil · 0 segmen'));
  expect(screen.queryByText(masihBerjalan)).toBeNull();
  await advance(3 * 60_000);
  expect(screen.getByText(masihBerjalan)).toBeTruthy();
});

test('who ends a patrol on the first of the next month is told where it is listed', async () => {
  stopClock(new Date('2026-12-31T16:00:00+08:00'));
  await mulaiSesi(sesiBaru());
  await advance(20 * 3_600_000);
  renderScreen(<SesiAktifScreen tier="1" />, { url: '/sesi', routes: { 'inspeksi-rutin/index': layar('Beranda') } });
  layOutHeader();
  await advanceUntil(() => screen.queryByText('0 hasil · 0 segmen'));
  for (const terbuka of ['Selesaikan sesi?', /^Patroli Kamis, 31 Desember 2026 tersimpan/]) {
    fireEvent.press(screen.getAllByRole('button', { name: 'Selesai sesi' }).at(-1)!);
    await advanceUntil(() => screen.queryByText(terbuka));
  }
  expect(aktif()[1]).toBeNull();
});

test('whatever screen is open, whoever may measure takes the thresholds along, and reads later that they are a copy', async () => {
  // As in the app, an answer that no screen uses is forgotten.
  testQueryClient.setQueryDefaults(['inspeksi-tier'], { gcTime: 0 });
  const ambang = { termoWaspadaC: 50, termoKritisC: 70, pdWaspadaDb: 2, pdKritisDb: 9 };
  const ambil = jest.spyOn(apiClient, 'get').mockResolvedValue({ data: ambang } as never);
  setNetworkState({ isConnected: true, isInternetReachable: true, type: 'wifi' });
  renderPiece(<PemulihSesiInspeksi />);
  await untilDrawn(async () => (await bacaSalinanAmbang()) !== null);
  await untilDrawn(() => testQueryClient.getQueryData(['inspeksi-tier', 'ambang']) === undefined);
  ambil.mockRejectedValue(new Error('offline'));
  const { result } = renderHook(() => useAmbangTier2(), { wrapper: Providers });
  await untilDrawn(() => result.current.sumber !== 'bawaan');
  expect(result.current).toMatchObject({ sumber: 'salinan', ambang });
});

test('a patrol with measurements asks for their thresholds too, since the app’s start may have had no answer', async () => {
  const ambil = jest.spyOn(apiClient, 'get').mockClear();
  setNetworkState({ isConnected: true, isInternetReachable: true, type: 'wifi' });
  await mulaiSesi(sesiBaru({ tier: 2, alat: ['PD'] }));
  renderScreen(<SesiAktifScreen tier="2" />, { url: '/sesi' });
  layOutHeader();
  await tampak('0 hasil · 0 segmen');
  await untilDrawn(() => ambil.mock.calls.some(([alamat]) => alamat === '/api/inspeksi-tier/ambang'));
});

test('who calls off a running patrol reads which findings go with it', async () => {
  const temuan = [{ id: 't1', idLaporan: 'TMN-1', status: 'OPEN' }];
  const hasil = testHasil('h1', { kondisi: 'TEMUAN', items: [testItem('Isolator retak')], temuan });
  const sesi = testSesi('s1', { hasil: [hasil] });
  renderScreen(<SesiAktif sesi={sesi} sudahMasuk lembar="batal" onLembar={jest.fn()} />);
  const baris = within(await screen.findByRole('button', { name: 'Buka temuan TMN-1' }));
  baris.getByText('Isolator retak');
  expect(screen.queryByText(/belum tampil/)).toBeNull();
});

test('who comes back from inspecting a substation reads on the patrol’s map that it is stored', async () => {
  const laporan = { asetGarduId: 'g1', tier: 1, tanggalInspeksi: todayWita(), status: 'AKTIF' };
  const inspeksi = { type: 'inspeksi_gardu.simpan', resourceType: 'inspeksi_gardu', resourceId: 'i1', payload: {} };
  const kartu = (tier: 1 | 2, id: string) => (
    <KartuGarduPeta tier={tier} gardu={rowToAsetGardu({ id })} hasil={[]} onTutup={() => {}} onCatat={() => {}} />
  );
  await enqueueMutation({ ...inspeksi, optimisticSnapshot: { laporan } });
  // A long list of others that was read since doesn't push it out.
  const lain = Array.from({ length: 120 }, (_, i) => ({ kind: 'inspeksi_gardu#list', resourceId: `l${i}`, data: {} }));
  await writeCache(getDb(), 'u1', lain, Date.now() + 1);
  const { rerender } = renderPiece(kartu(2, 'g1'));
  await untilDrawn(() => testQueryClient.isFetching() === 0);
  for (const [tier, id, tersimpan] of [
    [2, 'g1', false],
    [1, 'g2', false],
    [1, 'g1', true],
  ] as const) {
    rerender(kartu(tier, id));
    expect(screen.queryByText('Inspeksi Tier 1 hari ini sudah tersimpan.') !== null).toBe(tersimpan);
  }
  await enqueueMutation({ ...inspeksi, type: 'inspeksi_gardu.batal' });
  await untilDrawn(() => screen.queryByText(/sudah tersimpan/) === null);
});

test('a patrol that ends under another screen closes only its own', async () => {
  const { id } = await mulaiSesi(sesiBaru());
  const app = renderScreen(<SesiAktifScreen tier="1" />, {
    url: '/sesi',
    routes: { 'inspeksi-rutin/index': layar('Beranda'), temuan: layar('Form') },
  });
  layOutHeader();
  await tampak('0 hasil · 0 segmen');
  act(() => router.push('/temuan'));
  await tampak('Form');
  await act(() => selesaiSesi(id));
  expect(app.getPathname()).toBe('/temuan');
  act(() => router.back());
  await advanceUntil(() => app.getPathname() === '/inspeksi-rutin');
});

/** Signs in an officer whose patrol runs on another phone. */
async function masukDenganSesiServer(id: string, hasil: readonly object[] = []): Promise<void> {
  setNetworkState({ isConnected: true, isInternetReachable: true, type: 'wifi' });
  // The server is asked for running patrols only now and then, for each user.
  signIn({ id, role: 'INSPEKSI' });
  await useSesiInspeksi.getState().muat(id);
  const inspeksi = { id: 's1', tanggalInspeksi: todayWita() };
  jest
    .spyOn(inspeksiRutinApi, 'aktifPerTier')
    .mockResolvedValue(bacaAktifPerTier({ aktifPerTier: { 1: { inspeksi, hasil } } }));
}

test('a link that starts a patrol leads to the one that only the server knows', async () => {
  await masukDenganSesiServer('u4');
  renderScreen(<LayarInspeksiPenyulang tier={1} tujuan={TUJUAN_KOSONG} />, {
    routes: { 'inspeksi-rutin/sesi': layar('Sesi') },
  });
  layOutHeader();
  await tampak('Sesi');
  expect(screen.queryByText('Mulai sesi patroli')).toBeNull();
});

test('a link to a patrol that only the server knows waits until the phone has taken it over', async () => {
  await masukDenganSesiServer('u3');
  // The app itself may be asking already.
  const isi = (
    <>
      <PemulihSesiInspeksi />
      <SesiAktifScreen tier="1" />
    </>
  );
  const app = renderScreen(isi, { url: '/sesi', routes: { 'inspeksi-rutin/index': layar('Beranda') } });
  layOutHeader();
  await tampak('0 hasil · 0 segmen');
  expect(app.getPathname()).toBe('/sesi');
});

test('who calls off a patrol right after its last result has arrived reads the finding that the server has made', async () => {
  stopClock();
  const hasil = { id: 'h1', segmen: 'Seksi 1', kondisi: 'TEMUAN', items: [testItem('Isolator retak')] };
  const inspeksi = { id: 's1', status: 'AKTIF', tanggalInspeksi: todayWita() };
  const detail = (temuan: readonly object[]) => bacaDetail({ inspeksi, hasil: [{ ...hasil, temuan }] });
  const tanya = jest.spyOn(inspeksiRutinApi, 'detail').mockResolvedValue(detail([]));
  await masukDenganSesiServer('u6', [hasil]);
  renderScreen(<SesiAktifScreen tier="1" />, { url: '/sesi' });
  layOutHeader();
  await advanceUntil(() => tanya.mock.calls.length > 0 && screen.queryByText('1 hasil · 1 segmen · 1 temuan'));
  await advance(1000);
  tanya.mockResolvedValue(detail([{ id: 't1', idLaporan: 'TMN-1', status: 'OPEN' }]));
  fireEvent.press(screen.getByRole('button', { name: 'Batalkan inspeksi' }));
  await advance(5000);
  expect(screen.getByText('TMN-1')).toBeTruthy();
});

const LINES = ['Seksi 1', 'Seksi 2', 'Seksi 3'].map((segmen) => ({
  id: segmen,
  penyulang: 'Mawar',
  zona: 'Z1',
  segmen,
}));

test('the home shows what is due and narrows its patrols, and another scope drops what it can’t show', async () => {
  setNetworkState({ isConnected: true, isInternetReachable: true, type: 'wifi' });
  signIn({ id: 'u2', role: 'TL_ULP', up3: 'Utara', ulp: 'Kota' });
  jest.spyOn(inspeksiRutinApi, 'aktifPerTier').mockResolvedValue(bacaAktifPerTier({}));
  jest.spyOn(asetJtmApi, 'katalog').mockResolvedValue(LINES.map(rapikanLine));
  jest.spyOn(inspeksiRutinApi, 'cakupan').mockResolvedValue([
    { saluranId: 'seksi 1', tanggalTerakhir: todayWita() },
    { saluranId: 'Seksi 2', tanggalTerakhir: '2025-01-01' },
  ]);
  // The home's period is a month of the phone's own calendar.
  const baris = (id: string, beda: object) => ({ id, tanggalInspeksi: hariIniLokal(), status: 'SELESAI', ...beda });
  jest.spyOn(inspeksiRutinApi, 'daftarWilayah').mockResolvedValue(bacaRingkasan([baris('a', { createdBy: 'u9' })]));
  jest
    .spyOn(inspeksiRutinApi, 'daftarSaya')
    .mockResolvedValue(
      bacaRingkasan([
        baris('b', { jumlahSegmen: 2, jumlahHasil: 5 }),
        baris('c', {}),
        baris('d', { status: 'DIBATALKAN' }),
      ]),
    );
  renderScreen(<LayarInspeksiPenyulang tier={1} />);
  layOutHeader();
  await tekan(/^Terlambat: 1/);
  await tampak(/^Mawar · Z1 · Seksi 2/);
  await tampak('1 dari 3 segmen disusuri ≤ 90 hari · 1 terlambat · 1 belum pernah');
  await tekan('Saya');
  await tekan('Segmen: 2');
  await tampak('Ada: Segmen > 0');
  await tekan('Sesi: 1');
  await tekan('Segmen: 2');
  await tekan('ULP');
  await tekan('Sesi: 1');
  expect(screen.queryByText('Ada: Segmen > 0')).toBeNull();
});
