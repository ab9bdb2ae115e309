import { QueryClientProvider } from '@tanstack/react-query';
import { renderHook, waitFor } from '@testing-library/react-native';
import type { PropsWithChildren } from 'react';

import { formDraft } from '@/shared/form/draft';
import { cacheDetail } from '@/shared/offline/offline-cache';
import { setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { signIn } from '@/testing/sign-in';

import { tanggalTemuan } from './daftar';
import { useDaftarTemuan } from './use-daftar';

const wrapper = ({ children }: PropsWithChildren) => (
  <QueryClientProvider client={testQueryClient}>{children}</QueryClientProvider>
);

beforeEach(async () => {
  await emptyPhone();
  signIn('u1');
  setSinyal(false);
});

test('without a signal, a period has only its own findings, and a draft the day that its form names', async () => {
  const rekaman = { objek: 'JARINGAN', status: 'OPEN' };
  await cacheDetail('temuan', 't1', { ...rekaman, id: 't1', tanggalTemuan: '2026-03-05' });
  await cacheDetail('temuan', 't2', { ...rekaman, id: 't2', tanggalTemuan: '2026-02-28' });
  const draf = await formDraft.save('temuan', 'u1', { title: 'a', data: { objek: 'JARINGAN', tanggal: '2026-03-05' } });

  const { result } = renderHook(() => useDaftarTemuan(false, { from: '2026-03-01', to: '2026-03-31' }), { wrapper });
  await waitFor(() => expect(result.current.rows.length).toBeGreaterThan(1));
  expect(result.current.rows.map((row) => [row.id, tanggalTemuan(row)])).toEqual([
    [`draft:${draf}`, '2026-03-05'],
    ['t1', '2026-03-05'],
  ]);
});
