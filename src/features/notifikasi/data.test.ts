import { notifyManager, QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import { createElement, type PropsWithChildren } from 'react';

import { QK_WORK_ORDER } from '@/features/work-order/data/kunci';
import { setAppState } from '@/platform/app-state/index.node';
import { noticeCenter } from '@/platform/notifications/index.node';
import { useAuth } from '@/shared/auth/store';
import { untilDrawn } from '@/testing/clock';
import { emptyPhone } from '@/testing/phone';
import { withStandIn } from '@/testing/stand-in';

import { masukkan, type Kabar, type Notifikasi } from '../../../server/features/notifikasi/kabar';
import { pelapor } from '../../../server/testing/laporan';
import { notifikasiApi } from './api';
import { useDaftarNotifikasi, useJumlahNotifikasi } from './data';
import { useTandaiDibaca, useTandaiSemuaDibaca } from './kirim';

Object.assign(globalThis, { IS_REACT_NATIVE_TEST_ENVIRONMENT: true });
// The cache tells its hooks a turn later, which may be after a test's last wait.
notifyManager.setNotifyFunction((notify) => act(notify));

const standIn = withStandIn();
const client = new QueryClient({ defaultOptions: { queries: { gcTime: Infinity }, mutations: { gcTime: Infinity } } });
const wrapper = ({ children }: PropsWithChildren) => createElement(QueryClientProvider, { client }, children);
let kotak: Notifikasi[];

function kabari(jumlah: number, lain: Partial<Kabar> = {}): void {
  for (let ke = 0; ke < jumlah; ke++)
    masukkan(kotak, { kategori: 'siaran', judul: 'Kabar', isi: '', ...lain }, Date.now());
}

async function buka() {
  const { result } = renderHook(
    () => ({
      lencana: useJumlahNotifikasi(),
      daftar: useDaftarNotifikasi(),
      satu: useTandaiDibaca(),
      semua: useTandaiSemuaDibaca(),
    }),
    { wrapper },
  );
  await untilDrawn(() => !result.current.daftar.isLoading && result.current.lencana === kotak.length);
  return result;
}

beforeEach(async () => {
  await emptyPhone();
  client.clear();
  noticeCenter.badge = null;
  kotak = standIn.server.state.notifikasi.get(standIn.signIn('eko').id)!;
});

test("without a server session nothing is asked, and the launcher's badge stays", async () => {
  useAuth.setState({ sesiServer: false });
  const layar = await buka();
  expect(layar.current).toMatchObject({ lencana: 0, daftar: { aktif: false, isLoading: false } });
  expect([standIn.asked(), noticeCenter.badge]).toEqual([[], null]);
});

test('the bell loads the list only once something is unread, and leaves out an update that the phone has', async () => {
  const { result } = renderHook(useJumlahNotifikasi, { wrapper });
  await untilDrawn(() => noticeCenter.badge === 0);
  expect(standIn.asked()).toEqual(['/api/notifikasi/jumlah']);

  kabari(3);
  kabari(2, { kategori: 'update_aplikasi', data: { versi: '1.0' } });
  act(() => setAppState('active'));
  await untilDrawn(() => result.current === 3 && noticeCenter.badge === 3);
});

test('pages follow each other, and a rise of the count brings the new notices and the work they tell of', async () => {
  const kotakTugas = QK_WORK_ORDER.saya('HAR_ROW');
  client.setQueryData(kotakTugas, {});
  kabari(35);
  const layar = await buka();
  act(() => layar.current.daftar.muatLagi());
  await untilDrawn(() => layar.current.daftar.rows.length === 35);
  expect([layar.current.daftar.adaLagi, client.getQueryState(kotakTugas)?.isInvalidated]).toEqual([false, false]);

  kabari(1, { judul: 'Baru' });
  act(() => setAppState('active'));
  await untilDrawn(() => layar.current.daftar.rows[0]?.judul === 'Baru');
  expect([layar.current.lencana, client.getQueryState(kotakTugas)?.isInvalidated]).toEqual([36, true]);

  standIn.server.fail({
    path: '/api/notifikasi',
    how: { status: 200, body: { message: 'Sedang perawatan' } },
    times: 9,
  });
  await act(() => layar.current.daftar.segarkan());
  expect(layar.current.daftar.rows).toHaveLength(36);
});

test.each([
  ['reach the server', null, 1],
  ['fail, are all taken back', 'drop-before', 4],
] as const)('the marks of one tap show at once, and when they %s', async (_, how, sisa) => {
  kabari(4);
  const layar = await buka();
  // No later answer may do the work of the roll-back.
  standIn.server.fail({ path: '/api/notifikasi', method: 'GET', how: 'no-answer', times: 99 });
  if (how) standIn.server.fail({ path: '/api/notifikasi', method: 'POST', how, times: 3 });
  const belum = () => [layar.current.daftar.rows.filter((n) => !n.dibaca).length, layar.current.lencana];

  let kirim = () => {};
  const ditahan = new Promise<void>((lanjut) => (kirim = lanjut));
  const { baca } = notifikasiApi;
  const tahan = jest.spyOn(notifikasiApi, 'baca').mockImplementation((id) => ditahan.then(() => baca(id)));
  act(() => layar.current.daftar.rows.slice(0, 3).forEach((n) => layar.current.satu.mutate(n)));
  await untilDrawn(() => belum().join() === '1,1');

  kirim();
  await untilDrawn(() => client.isMutating() === 0 && belum().every((jumlah) => jumlah === sisa));
  expect(kotak.filter((n) => !n.dibacaAt)).toHaveLength(sisa);
  tahan.mockRestore();
});

test.each([
  ['are no failure', 'drop-after', 'success'],
  ['are no longer shown as unread once the signal is back', 'gone-after', 'error'],
] as const)('marks whose answer was lost %s, also while no bell is drawn', async (_, how, status) => {
  kabari(2);
  const { result } = renderHook(() => ({ daftar: useDaftarNotifikasi(), semua: useTandaiSemuaDibaca() }), { wrapper });
  const belum = () => result.current.daftar.rows.filter((n) => !n.dibaca).length;
  await untilDrawn(() => belum() === 2);
  standIn.server.fail({ path: '/api/notifikasi', method: 'POST', how });
  act(() => result.current.semua.mutate());
  await untilDrawn(() => result.current.semua.status === status);
  await untilDrawn(() => belum() === 0);
});

test('a notice whose id is a step up in the path is marked nowhere else', async () => {
  await expect(notifikasiApi.baca('..')).rejects.toThrow('Id data tidak sah');
  expect(standIn.asked()).toEqual([]);
});

test('a submitted report is told to its approver, and the verdict to its author', async () => {
  const joko = await pelapor(standIn.server, 'joko', 'eksekusi-row');
  const { id } = (await joko.buat()).laporan;
  await joko.pindahkan(id, { action: 'submit_new', targetStatus: 'PENDING' });
  expect(await notifikasiApi.tindakan()).toMatchObject([
    { key: 'persetujuan', rincian: [{ deepLink: expect.stringMatching('^/eksekusi-row') as string }] },
  ]);

  await (await pelapor(standIn.server, 'eko', 'eksekusi-row')).putuskan(id, 'reject', 'Foto kabur');
  const deepLink = `/eksekusi-row/${id}`;
  expect((await notifikasiApi.daftar()).rows).toMatchObject([
    { event: 'submit_new', deepLink, selesai: 'sudah ditolak' },
  ]);
  standIn.signIn('joko');
  expect((await notifikasiApi.daftar()).rows).toMatchObject([{ event: 'reject', deepLink, dibaca: false }]);
});
