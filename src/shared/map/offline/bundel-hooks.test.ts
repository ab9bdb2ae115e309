import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import { strToU8, zipSync } from 'fflate';
import { createElement, type PropsWithChildren } from 'react';

import { env } from '@/config/env';
import { awakeTags } from '@/platform/keep-awake/index.node';
import { SECURE_KEYS, secureStore } from '@/shared/secure/storage';
import { TestServer } from '@/testing/http-server';

import { useOfflineMapDownload, useOfflineMapStatus, usePetaTerpasang } from './bundel-hooks';
import { OFFLINE_TILES_DIR } from './tile-lokal';

Object.assign(globalThis, { IS_REACT_NATIVE_TEST_ENVIRONMENT: true });

const server = new TestServer();
const client = new QueryClient({ defaultOptions: { queries: { retry: false, gcTime: Infinity } } });
const wrapper = ({ children }: PropsWithChildren) => createElement(QueryClientProvider, { client }, children);

beforeAll(async () => {
  await server.open();
  jest.replaceProperty(env, 'apiUrl', server.url);
  await secureStore.set(SECURE_KEYS.authToken, 'token-a');
});
afterAll(() => server.close());

test('a map is offered, installed, shown also by the maps that are open, and removed', async () => {
  const active = {
    url: `${server.url}/peta.zip`,
    sizeBytes: 1000,
    contentHash: 'versi-1',
    label: 'Peta Lawaro',
    up3: null,
    ulp: null,
    zoomMin: 5,
    zoomMax: 5,
  };
  let layarMenyala = false;
  server.reply = (response, { path }) => {
    layarMenyala = awakeTags.size > 0;
    response.end(path === '/peta.zip' ? zipSync({ '5/25/16.png': strToU8('x') }) : JSON.stringify({ active }));
  };

  const status = renderHook(useOfflineMapStatus, { wrapper }).result;
  expect(status.current).toMatchObject({ server: undefined, local: null, needsUpdate: false, isReady: false });
  await waitFor(() => expect(status.current.isReady).toBe(true));
  expect(status.current).toMatchObject({ server: active, local: null, needsUpdate: true });

  const sebelum = renderHook(usePetaTerpasang).result;
  expect(sebelum.current).toBeUndefined();
  await waitFor(() => expect(sebelum.current).toBeNull());

  const unduhan = renderHook(useOfflineMapDownload).result;
  await act(() => unduhan.current.start(active));
  expect(unduhan.current).toMatchObject({ downloading: false, error: null, progress: { phase: 'done' } });
  expect(server.last.headers.authorization).toBe('Bearer token-a');
  expect([layarMenyala, awakeTags.size]).toEqual([true, 0]);
  await act(async () => {
    await status.current.refetchLocal();
    await new Promise((resolve) => setTimeout(resolve));
  });
  expect(status.current).toMatchObject({ local: { contentHash: 'versi-1' }, needsUpdate: false });
  expect(sebelum.current).toMatchObject({ localDir: OFFLINE_TILES_DIR });
  expect(renderHook(usePetaTerpasang).result.current).toBe(sebelum.current);

  await act(() => unduhan.current.clear());
  expect(unduhan.current).toMatchObject({ progress: null, error: null });
  expect(sebelum.current).toBeNull();

  await act(() => unduhan.current.start({ ...active, sizeBytes: 150 * 1024 * 1024 }));
  expect(unduhan.current).toMatchObject({
    downloading: false,
    error: expect.stringContaining('terlalu besar') as string,
  });
});
