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
  const form = createForm({ kind: 'new' }, {}, 'filling');
  const lama = normalisasiWorkOrder({ ...wo, id: 'lama', asetGarduId });
  const disebut: unknown[] = [];
  const buka = (ubahan?: Partial<WorkOrder>) =>
    renderHook(
      () => {
        const { denganWo } = useWoDijawab(form, 'pengukuran_gardu');
        const tertaut = ubahan ? { ...lama, ...ubahan } : null;
        disebut.push(denganWo({ ...isian, workOrder: tertaut && tautanDariWo(tertaut) }, tertaut).workOrder?.id);
      },
      { wrapper },
    );
  const { unmount } = buka();
  await waitFor(() => expect(disebut.at(-1)).toBe(id), { timeout: 10_000 });
  unmount();

  for (const [ubahan, dijawab] of [
    [{ status: 'CANCELLED' }, id],
    [{ waktuUkur: 'SIANG' }, id],
    [{ waktuUkur: 'MALAM' }, 'lama'],
  ] as const) {
    const tertaut = buka(ubahan);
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
