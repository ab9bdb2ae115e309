import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { renderHook } from '@testing-library/react-native';
import { router } from 'expo-router';
import { act, createElement, type PropsWithChildren } from 'react';

import { useEksekusiRowList } from '@/features/eksekusi/data';
import { untilDrawn } from '@/testing/clock';
import { emptyPhone } from '@/testing/phone';
import { withStandIn } from '@/testing/stand-in';

import { pelapor } from '../../../server/testing/laporan';
import { notifikasiApi } from './api';
import type { Deret } from './susunan';
import { useAksiNotifikasi } from './use-aksi-notifikasi';

jest.mock('expo-router', () => ({ router: { push: jest.fn() } }));
Object.assign(globalThis, { IS_REACT_NATIVE_TEST_ENVIRONMENT: true });

const standIn = withStandIn();

test('the list that a group of notices opens has the reports that they tell of', async () => {
  await emptyPhone();
  const joko = await pelapor(standIn.server, 'joko', 'eksekusi-row');
  standIn.signIn('eko');
  const client = new QueryClient({ defaultOptions: { queries: { gcTime: Infinity } } });
  const wrapper = ({ children }: PropsWithChildren) => createElement(QueryClientProvider, { client }, children);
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
  expect(router.push).toHaveBeenCalledWith('/eksekusi-row');
  await bukaDaftar(3);
});
