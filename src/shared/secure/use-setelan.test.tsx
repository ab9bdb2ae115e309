import { act, renderHook } from '@testing-library/react-native';

import { keyValueFaults, keyValueStore } from '@/platform/key-value/index.node';
import { untilDrawn } from '@/testing/clock';
import { Providers as wrapper } from '@/testing/render';

import { useSetelan } from './use-setelan';

const adalahYa = (teks: string | null) => teks === '1';
const setelan = (kunci: string) =>
  renderHook(() => useSetelan(kunci, adalahYa, { di: keyValueStore }), { wrapper }).result;

test('a choice holds on every screen that shows it, and is stored', async () => {
  const [ini, lain] = [setelan('uji'), setelan('uji')];
  await untilDrawn(() => ini.current.nilai === false);
  act(() => ini.current.simpan('1'));
  await untilDrawn(() => lain.current.nilai);
  expect(await keyValueStore.get('uji')).toBe('1');
});

test('a setting that can’t be read counts as one that was never made', async () => {
  keyValueFaults.add(/^get rusak$/);
  const rusak = setelan('rusak');
  await untilDrawn(() => rusak.current.nilai === false);
});
