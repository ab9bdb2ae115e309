import { waitFor } from '@testing-library/react-native';

import { keyValueStore } from '@/platform/key-value';
import { apiClient } from '@/shared/api/client';
import { testQueryClient } from '@/testing/query-client';
import { show } from '@/testing/replika';
import { until } from '@/testing/until';

import { useAmbangTier2, type InfoAmbang } from './ambang';

const KUNCI = 'inspeksi-tier:ambang:v1';
const SERVER = { termoWaspadaC: 50, termoKritisC: 70, pdWaspadaDb: 2, pdKritisDb: 9 };
const LAMA = { ...SERVER, termoWaspadaC: 55 };
const get = jest.spyOn(apiClient, 'get');

async function tunggu(sumber: InfoAmbang['sumber']) {
  testQueryClient.clear();
  const layar = await show(() => useAmbangTier2());
  await waitFor(() => expect(layar.result.current.sumber).toBe(sumber));
  layar.unmount();
  return layar.result.current;
}

test('measurements are graded by the server’s thresholds, else by the copy, and never by half an answer', async () => {
  const disimpanAt = '2025-04-10T01:00:00.000Z';
  await keyValueStore.set(KUNCI, JSON.stringify({ ...LAMA, disimpanAt }));
  get.mockResolvedValue({ data: { ...SERVER, pdKritisDb: '9' } } as never);

  const tanpaUkur = await show(() => useAmbangTier2(false));
  expect(tanpaUkur.result.current.sumber).toBe('bawaan');
  tanpaUkur.unmount();
  expect(get).not.toHaveBeenCalled();

  expect(await tunggu('salinan')).toEqual({ ambang: LAMA, sumber: 'salinan', disimpanAt });
  await until(() => get.mock.calls.length === 1);
  expect(await keyValueStore.get(KUNCI)).toContain(disimpanAt);

  get.mockResolvedValue({ data: SERVER } as never);
  expect(await tunggu('server')).toEqual({ ambang: SERVER, sumber: 'server', disimpanAt: null });
  expect(JSON.parse((await keyValueStore.get(KUNCI))!)).toMatchObject(SERVER);
  get.mockRejectedValue(new Error('offline'));
  expect(await tunggu('salinan')).toMatchObject({ ambang: SERVER });
});
