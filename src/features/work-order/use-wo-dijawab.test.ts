import { QueryClientProvider } from '@tanstack/react-query';
import { renderHook, waitFor } from '@testing-library/react-native';
import { createElement, type PropsWithChildren } from 'react';

import { createForm } from '@/shared/form/form';
import { queueMutation } from '@/testing/outbox-rows';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { withStandIn } from '@/testing/stand-in';

import { useWoDijawab } from './use-wo-dijawab';

Object.assign(globalThis, { IS_REACT_NATIVE_TEST_ENVIRONMENT: true });
const standIn = withStandIn({ data: 'demo', jumlahLaporan: 0, jumlahGardu: 60, jumlahWorkOrder: 0 });

const wrapper = ({ children }: PropsWithChildren) =>
  createElement(QueryClientProvider, { client: testQueryClient }, children);

test('a new measurement names the open order of its substation, but not one whose report waits on this phone', async () => {
  await emptyPhone();
  const { id: userId, role } = standIn.signIn('indra');
  const { id, asetGarduId } = [...standIn.server.state.workOrder.values()].find(
    ({ peranPenerima, modul }) => peranPenerima === role && modul === 'pengukuran_gardu',
  )!;
  const isian = { asetGarduId, tanggal: '2099-01-01', waktu: 'Malam', modeUkur: 'JURUSAN', workOrder: null } as const;
  const form = createForm({ kind: 'new' }, {}, 'filling');
  const disebut: unknown[] = [];
  const buka = () =>
    renderHook(
      () => {
        const { denganWo } = useWoDijawab(form, 'pengukuran_gardu');
        disebut.push(denganWo<Parameters<typeof denganWo>[0]>(isian).workOrder?.id);
      },
      { wrapper },
    );
  const { unmount } = buka();
  await waitFor(() => expect(disebut.at(-1)).toBe(id), { timeout: 10_000 });
  unmount();

  const payload = JSON.stringify({ laporan: { workOrderId: id } });
  await queueMutation(userId, { type: 'pengukuran_gardu.create', resource_type: 'pengukuran_gardu', payload });
  // As after a while on other screens: the box is still known, and the outbox is read anew.
  testQueryClient.removeQueries({ queryKey: ['fokus-hp'] });
  disebut.length = 0;
  const lagi = buka();
  await waitFor(() => expect(testQueryClient.isFetching()).toBe(0));
  lagi.unmount();
  expect(new Set(disebut)).toEqual(new Set([undefined]));
});
