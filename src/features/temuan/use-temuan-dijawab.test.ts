import { QueryClientProvider } from '@tanstack/react-query';
import { renderHook, waitFor } from '@testing-library/react-native';
import { createElement, type PropsWithChildren } from 'react';

import { NAMA_TEMUAN_OPEN } from '@/features/fokus/data/kunci';
import { kunciSalinan } from '@/features/fokus/data/use-sumber-tersimpan';
import { KIND_CACHE_KOTAK_TUGAS } from '@/features/work-order/data/kunci';
import { keyValueStore } from '@/platform/key-value';
import { getDb, resetDbConnection } from '@/shared/db/sqlite';
import { listKind, writeCache } from '@/shared/offline/write-cache';
import { setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { signIn } from '@/testing/sign-in';

import { useTemuanDijawab } from './use-temuan-dijawab';

Object.assign(globalThis, { IS_REACT_NATIVE_TEST_ENVIRONMENT: true });

const tempat = { up3: 'Lawaro', ulp: 'Lawaro Kota', penyulang: 'Anggrek', zona: 'Zona 1', segmen: 'Jl. Veteran' };
const titik = { latitude: -0.97, longitude: 122.75 };
const items = [{ kategori: 'Tiang', jenis: 'Tiang miring', jumlah: 2 }];

async function simpanOpen(): Promise<void> {
  const baris = { id: 't1', idLaporan: 'TMN-1', klasifikasi: 'NON_VEGETASI', createdAt: '2026-01-05', items };
  const salinan = { at: Date.now(), rows: [{ ...baris, ...tempat, ...titik }] };
  await keyValueStore.set(kunciSalinan(NAMA_TEMUAN_OPEN, 'u1'), JSON.stringify(salinan));
}

async function simpanTugas(): Promise<void> {
  const data = { sumber: 'WO', id: 'wo1', kode: 'WO-1', temuanId: 't1', itemTemuan: items, ...tempat, ...titik };
  await writeCache(getDb(), 'u1', [{ kind: listKind(KIND_CACHE_KOTAK_TUGAS), resourceId: 'WO:wo1', data }], Date.now());
}

afterAll(resetDbConnection);

const wrapper = ({ children }: PropsWithChildren) =>
  createElement(QueryClientProvider, { client: testQueryClient }, children);

test.each([
  ['an open finding', simpanOpen, 'TMN-1'],
  ['a work order', simpanTugas, undefined],
])('without a signal, a report on %s that the phone has only in its queue knows its place', async (_, simpan, kode) => {
  await emptyPhone();
  signIn('u1');
  await simpan();
  setSinyal(false);
  const { result, unmount } = renderHook(() => useTemuanDijawab('t1'), { wrapper });
  await waitFor(() => expect(result.current.temuan).toMatchObject({ id: 't1', ...tempat, ...titik, items }));
  expect(result.current.temuan?.idLaporan).toBe(kode);
  expect(result.current.terbaca).toBe(false);
  unmount();
  testQueryClient.clear();
});
