/*
 * Checks that the stock hook falls back to the copy on the phone. One form is opened with a signal
 * so that its answer gets saved, then a second one without, which has to show the same warehouse
 * marked as a copy.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { renderHook, waitFor } from '@testing-library/react-native';
import { createElement, type PropsWithChildren } from 'react';

import { useAuth } from '@/shared/auth/store';
import { bacaSalinan } from '@/shared/offline/offline-cache';
import { setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { withStandIn } from '@/testing/stand-in';

import { useSisaStokMaterial } from './use-sisa-stok';

Object.assign(globalThis, { IS_REACT_NATIVE_TEST_ENVIRONMENT: true });
const standIn = withStandIn();

const wrapper = ({ children }: PropsWithChildren) =>
  createElement(QueryClientProvider, { client: testQueryClient }, children);
const bukaForm = () => renderHook(() => useSisaStokMaterial('ULP Lawaro Kota'), { wrapper });

test('without a signal the stock of a warehouse is the last one that was read', async () => {
  await emptyPhone();
  standIn.signIn('indra');
  useAuth.setState({ sesiServer: true });
  const online = bukaForm();
  await waitFor(() =>
    expect(online.result.current).toMatchObject({ data: { ulpKey: 'LAWARO KOTA' }, dariSalinan: false }),
  );
  // The hook doesn't wait for its copy to be saved, so the test must, before it takes the signal
  // away.
  await waitFor(async () => expect(await bacaSalinan('material-sisa-stok', 'LAWARO KOTA')).not.toBeNull());
  online.unmount();

  // Without this the second form would find the first answer in the query client's memory and
  // never need the copy.
  testQueryClient.clear();
  setSinyal(false);
  const offline = bukaForm();
  await waitFor(() =>
    expect(offline.result.current).toMatchObject({ data: { ulpKey: 'LAWARO KOTA' }, dariSalinan: true }),
  );
});
