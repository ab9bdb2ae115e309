import { act, renderHook } from '@testing-library/react-native';
import { NavigationContext } from 'expo-router/react-navigation';
import type { PropsWithChildren } from 'react';

import { setAppState } from '@/platform/app-state/index.node';
import { denganPeriode } from '@/shared/dashboard/periode-alamat';
import { secureStore } from '@/shared/secure/storage';
import { advance, stopClock } from '@/testing/clock';
import { renderScreen } from '@/testing/render';

import { usePeriode } from './use-periode';

const KUNCI = { period: 'uji.period', kustom: 'uji.kustom' };

beforeEach(() => stopClock(new Date(2026, 0, 31, 23, 59)));

test('a period keeps its days over midnight until its screen comes to the front again', async () => {
  let isFocused = true;
  let kembali = () => {};
  const navigation = {
    addListener: (_: string, dengar: () => void) => ((kembali = dengar), () => {}),
    isFocused: () => isFocused,
  };
  const wrapper = ({ children }: PropsWithChildren) => (
    <NavigationContext value={navigation as never}>{children}</NavigationContext>
  );
  const { result } = renderHook(() => usePeriode('BULAN_INI'), { wrapper });
  const januari = result.current;
  act(kembali);
  await advance(120_000);
  isFocused = false;
  act(() => setAppState('active'));
  expect(result.current).toBe(januari);
  act(kembali);
  expect(result.current).toMatchObject({
    rentang: { from: '2026-02-01', to: '2026-02-28' },
    label: 'Bulan Ini · Februari 2026',
  });
});

test('a screen that was left open shows the days of the day on which the app is opened again', async () => {
  const { result } = renderHook(() => usePeriode('HARI_INI'));
  expect(result.current.rentang.from).toBe('2026-01-31');
  act(() => setAppState('background'));
  await advance(120_000);
  act(() => setAppState('active'));
  expect(result.current.rentang.from).toBe('2026-02-01');
});

test.each([
  ['/eksekusi-row', undefined, '2025-11-01', '2026-01-31'],
  ['/gangguan', undefined, undefined, undefined],
  ['/gangguan', { key: 'CUSTOM', kustom: { from: '2025-12-24', to: '' } }, '2025-12-24', ''],
  ['/eksekusi-row', { key: 'TAHUN_INI' }, '2026-01-01', '2026-12-31'],
  ['/inspeksi-rutin', { key: 'TAHUN_INI' }, '2026-01-01', '2026-12-31'],
  ['/temuan', { key: 'TAHUN_INI' }, '2026-01-01', '2026-01-31'],
] as const)('the list %s that is opened for a count of %j has what was counted', (list, dihitung, from, to) => {
  const hasil = jest.fn();
  function Daftar() {
    hasil(usePeriode('BULAN_INI').rentang);
    return null;
  }
  renderScreen(<Daftar />, { url: denganPeriode(list, dihitung) });
  expect(hasil).toHaveBeenLastCalledWith({ from, to });
});

test('a remembered range is there at the next visit, and a choice made before it was read wins', async () => {
  const pertama = renderHook(() => usePeriode('BULAN_INI', { kunci: KUNCI }));
  act(() => pertama.result.current.pilihKustom({ from: '2026-01-09', to: '2026-01-05' }));
  await advance();

  const kedua = renderHook(() => usePeriode('BULAN_INI', { kunci: KUNCI }));
  await advance();
  expect(kedua.result.current).toMatchObject({ key: 'CUSTOM', rentang: { from: '2026-01-05', to: '2026-01-05' } });

  const ketiga = renderHook(() => usePeriode('BULAN_INI', { kunci: KUNCI }));
  act(() => ketiga.result.current.pilih('HARI_INI'));
  await advance();
  expect(ketiga.result.current.key).toBe('HARI_INI');
});

test.each([
  { period: 'MINGGU_DEPAN', kustom: 'bukan JSON' },
  { period: '', kustom: '{"from":"2026-01-01"}' },
])('what was stored as $period and $kustom counts as nothing', async ({ period, kustom }) => {
  await secureStore.set(KUNCI.period, period);
  await secureStore.set(KUNCI.kustom, kustom);
  const { result } = renderHook(() => usePeriode('TAHUN_INI', { kunci: KUNCI }));
  await advance();
  expect(result.current).toMatchObject({ key: 'TAHUN_INI', kustom: { from: '2026-01-01', to: '2026-01-31' } });
});
