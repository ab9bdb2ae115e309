import { QueryClientProvider } from '@tanstack/react-query';
import { renderHook, waitFor } from '@testing-library/react-native';
import { createElement, type PropsWithChildren } from 'react';

import { getDb } from '@/shared/db/sqlite';
import { createForm } from '@/shared/form/form';
import { queueMutation } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { withStandIn } from '@/testing/stand-in';

import { normalisasiWorkOrder, type WorkOrder } from './rekaman';
import { tautanDariWo } from './tautan';
import { useWoDijawab } from './use-wo-dijawab';

Object.assign(globalThis, { IS_REACT_NATIVE_TEST_ENVIRONMENT: true });
const standIn = withStandIn({ data: 'demo', jumlahLaporan: 0, jumlahGardu: 60, jumlahWorkOrder: 0 });

const wrapper = ({ children }: PropsWithChildren) =>
  createElement(QueryClientProvider, { client: testQueryClient }, children);

test('a new measurement names the open order of its substation, but not one whose report waits on this phone', async () => {
  await emptyPhone();
  const { id: userId, role } = standIn.signIn('indra');
  const { id, asetGarduId, ...wo } = [...standIn.server.state.workOrder.values()].find(
    ({ peranPenerima, modul }) => peranPenerima === role && modul === 'pengukuran_gardu',
  )!;
  const isian = { asetGarduId, tanggal: '2099-01-01', waktu: 'Malam', modeUkur: 'JURUSAN' } as const;
  const lama = normalisasiWorkOrder({ ...wo, id: 'lama', asetGarduId });
  const disebut: unknown[] = [];
  const buka = (ubahan?: Partial<WorkOrder>, tanggal: string = isian.tanggal) => {
    const tertaut = ubahan ? { ...lama, ...ubahan } : null;
    const workOrder = tertaut && tautanDariWo(tertaut);
    const form = createForm({ kind: 'new' }, { ...isian, tanggal, workOrder }, 'filling');
    return renderHook(() => disebut.push(useWoDijawab(form, 'pengukuran_gardu', tertaut).tautan?.id), { wrapper });
  };
  const { unmount } = buka();
  await waitFor(() => expect(disebut.at(-1)).toBe(id), { timeout: 10_000 });
  unmount();

  const tertautSaatSimpan: [string, Partial<WorkOrder>, string?][] = [
    ['lama', { status: 'DELEGASI' }],
    [id, { status: 'CLOSED' }],
    [id, { status: 'CANCELLED' }],
    // Made anew after the work, or a new order of much later.
    [id, { status: 'CANCELLED', updatedAt: '2099-01-01T00:00:00Z' }, '2000-01-01'],
    ['lama', { status: 'CANCELLED', updatedAt: '2000-01-02T00:00:00Z' }, '2000-01-01'],
    [id, { waktuUkur: 'SIANG' }],
    ['lama', { waktuUkur: 'MALAM' }],
  ];
  for (const [dijawab, ...isi] of tertautSaatSimpan) {
    const tertaut = buka(...isi);
    await waitFor(() => expect(disebut.at(-1)).toBe(dijawab));
    tertaut.unmount();
  }

  const payload = JSON.stringify({ laporan: { workOrderId: id } });
  await queueMutation(userId, { type: 'pengukuran_gardu.create', resource_type: 'pengukuran_gardu', payload });
  // As after a while on other screens: the box is still known, and the outbox is read anew.
  testQueryClient.removeQueries({ queryKey: ['fokus-hp'] });
  disebut.length = 0;
  const lagi = buka();
  await waitFor(() => expect(testQueryClient.isFetching()).toBe(0));
  lagi.unmount();
  expect(new Set(disebut)).toEqual(new Set([undefined]));

  await getDb().run("UPDATE mutation_queue SET status = 'failed_permanent'");
  testQueryClient.removeQueries({ queryKey: ['fokus-hp'] });
  buka();
  await waitFor(() => expect(disebut.at(-1)).toBe(id));
});
