import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { renderHook } from '@testing-library/react-native';
import { router } from 'expo-router';
import { act, createElement, type PropsWithChildren } from 'react';

import { useListAsetGarduRequests } from '@/features/aset-gardu-request/data';
import { useEksekusiRowList } from '@/features/eksekusi/data';
import { useAuth } from '@/shared/auth/store';
import { DAY_MS } from '@/shared/util/durasi';
import { untilDrawn } from '@/testing/clock';
import { emptyPhone } from '@/testing/phone';
import { withStandIn } from '@/testing/stand-in';

import { tanggalWita } from '../../../server/demo/waktu';
import type { PengajuanGardu } from '../../../server/features/pengajuan-gardu/pengajuan';
import { pelapor } from '../../../server/testing/laporan';
import { notifikasiApi } from './api';
import type { Deret } from './susunan';
import { useAksiNotifikasi } from './use-aksi-notifikasi';

jest.mock('expo-router', () => ({ router: { push: jest.fn() } }));
Object.assign(globalThis, { IS_REACT_NATIVE_TEST_ENVIRONMENT: true });

const standIn = withStandIn();

function penampil() {
  const client = new QueryClient({ defaultOptions: { queries: { gcTime: Infinity } } });
  return ({ children }: PropsWithChildren) => createElement(QueryClientProvider, { client }, children);
}

test('the list that a group of notices opens has the reports that they tell of', async () => {
  await emptyPhone();
  const joko = await pelapor(standIn.server, 'joko', 'eksekusi-row');
  standIn.signIn('eko');
  const wrapper = penampil();
  async function bukaDaftar(jumlah: number) {
    const { result, unmount } = renderHook(() => useEksekusiRowList(), { wrapper });
    await untilDrawn(() => result.current.data?.laporan.length === jumlah);
    unmount();
  }
  await bukaDaftar(0);

  for (let ke = 0; ke < 3; ke++) {
    const { id } = (await joko.buat()).laporan;
    await joko.pindahkan(id, { action: 'submit_new', targetStatus: 'PENDING' });
  }
  const { rows } = await notifikasiApi.daftar();
  const { result } = renderHook(useAksiNotifikasi, { wrapper });
  act(() => result.current.aksi.onGrup('g', rows as Deret));
  expect(router.push).toHaveBeenCalledWith('/eksekusi-row?periode=3_BULAN');
  await bukaDaftar(3);
});

test.each([
  [0, '3_BULAN'],
  [100, 'SEMUA'],
])('the card of pending work opens a list that has a report from %i days ago', async (hari, periode) => {
  await emptyPhone();
  const joko = await pelapor(standIn.server, 'joko', 'eksekusi-row');
  const tanggal = tanggalWita(Date.now() - hari * DAY_MS);
  const { id } = (await joko.buat({ tanggal })).laporan;
  await joko.pindahkan(id, { action: 'submit_new', targetStatus: 'PENDING' });
  standIn.signIn('eko');
  const [kartu] = await notifikasiApi.tindakan();
  const { result } = renderHook(useAksiNotifikasi, { wrapper: penampil() });
  act(() => result.current.bukaTindakan(kartu!.rincian[0]!.deepLink));
  expect(router.push).toHaveBeenLastCalledWith(`/eksekusi-row?periode=${periode}`);
});

test('the approver’s queue has the requests that the card of pending work has counted', async () => {
  await emptyPhone();
  standIn.signIn('citra');
  const wrapper = penampil();
  async function bukaAntrean(jumlah: number) {
    const { result, unmount } = renderHook(() => useListAsetGarduRequests('create'), { wrapper });
    await untilDrawn(() => result.current.data?.request.length === jumlah);
    unmount();
  }
  await bukaAntrean(0);

  const { id, up3 } = useAuth.getState().user!;
  const pengajuan = { id: 'p1', status: 'PENDING', submittedBy: id, up3, createdAt: new Date().toISOString() };
  standIn.server.state.pengajuanGardu.create.set('p1', pengajuan as PengajuanGardu);
  const { result } = renderHook(useAksiNotifikasi, { wrapper });
  act(() => result.current.bukaTindakan('/gardu/persetujuan'));
  await bukaAntrean(1);
});
