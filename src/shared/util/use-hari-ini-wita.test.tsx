import { act, renderHook } from '@testing-library/react-native';

import { setAppState } from '@/platform/app-state/index.node';
import { advance, stopClock } from '@/testing/clock';

import { MINUTE_MS } from './durasi';
import { useHariIniWita } from './use-hari-ini-wita';

afterEach(() => jest.useRealTimers());

test('what lies open over midnight knows the new day by itself, each night', async () => {
  stopClock(new Date('2026-12-30T23:59:00+08:00'));
  const { result } = renderHook(useHariIniWita);
  expect(result.current).toBe('2026-12-30');
  await advance(2 * MINUTE_MS);
  expect(result.current).toBe('2026-12-31');
  await advance(24 * 60 * MINUTE_MS);
  expect(result.current).toBe('2027-01-01');
});

test('a phone that has slept during the day still knows the new day at midnight', async () => {
  stopClock(new Date('2026-12-30T08:00:00+08:00'));
  const { result } = renderHook(useHariIniWita);
  // Moves the clock, but no timer.
  jest.setSystemTime(new Date('2026-12-30T23:59:00+08:00'));
  act(() => setAppState('active'));
  await advance(2 * MINUTE_MS);
  expect(result.current).toBe('2026-12-31');
});
