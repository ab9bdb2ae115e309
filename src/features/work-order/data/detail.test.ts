import { QueryClientProvider } from '@tanstack/react-query';
import { renderHook, waitFor } from '@testing-library/react-native';
import { createElement, type PropsWithChildren } from 'react';

import { bacaSalinan, buangSalinan } from '@/shared/offline/offline-cache';
import { setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { withStandIn } from '@/testing/stand-in';

import { useWorkOrderDetail } from './detail';
import { KIND_CACHE_WO } from './kunci';

Object.assign(globalThis, { IS_REACT_NATIVE_TEST_ENVIRONMENT: true });
const standIn = withStandIn({ data: 'demo', shared: true, jumlahLaporan: 10, jumlahGardu: 60 });

beforeEach(async () => {
  await emptyPhone();
  standIn.signIn('indra');
  setSinyal(true);
});

/** Opens a screen that uses the hook, and closes it once the hook answers this. */
async function sampai(hook: () => object, seharusnya: object): Promise<void> {
  const wrapper = ({ children }: PropsWithChildren) =>
    createElement(QueryClientProvider, { client: testQueryClient }, children);
  const { result, unmount } = renderHook(hook, { wrapper });
  await waitFor(() => expect(result.current).toMatchObject(seharusnya), { timeout: 5000 });
  unmount();
}

const adaSalinan = (kind: string, id: string, ada: boolean) =>
  waitFor(async () => expect((await bacaSalinan(kind, id)) !== null).toBe(ada));

test('a work order is read from the server, then from the phone, and leaves the phone once the server has dropped it', async () => {
  const { id, kode } = [...standIn.server.state.workOrder.values()][0]!;
  const useDetail = () => useWorkOrderDetail(id);
  await sampai(useDetail, { sumber: 'server', data: { kode } });
  await adaSalinan(KIND_CACHE_WO, id, true);

  setSinyal(false);
  await sampai(useDetail, { sumber: 'cache', data: { kode } });
  await buangSalinan(KIND_CACHE_WO, id);
  await sampai(useDetail, { sumber: 'cache-daftar', data: { kode } });

  setSinyal(true);
  await sampai(useDetail, { sumber: 'server' });
  await adaSalinan(KIND_CACHE_WO, id, true);
  for (const how of [{ status: 404, body: '<title>Not found</title>' }, { status: 200, body: {} }, 'html'] as const) {
    const pulih = standIn.server.fail({ path: `/api/work-order/${id}`, how, times: 99 });
    await sampai(useDetail, { sumber: 'cache', isLoading: false, data: { kode }, tidakTersediaLagi: false });
    pulih();
  }

  standIn.server.state.workOrder.delete(id);
  await sampai(useDetail, { sumber: 'tidak-ada', data: null, tidakTersediaLagi: true });
  await adaSalinan(`${KIND_CACHE_WO}#list`, id, false);
  setSinyal(false);
  await sampai(useDetail, { offlineTanpaSalinan: true });
});
