import { act, render, screen } from '@testing-library/react-native';
import { usePathname } from 'expo-router';
import { Keyboard } from 'react-native';

import { setAppState } from '@/platform/app-state/index.node';
import { holdApp } from '@/platform/page-leave/held';
import { channelFaults, resetChannel, scriptUpdates, testChannel } from '@/platform/script-updates/index.node';
import { MINUTE_MS } from '@/shared/util/durasi';
import { advance, stopClock } from '@/testing/clock';

import { PembaruanOta } from './PembaruanOta';

jest.mock('expo-router', () => ({ usePathname: jest.fn() }));

const keyboard = jest.spyOn(Keyboard, 'isVisible');

function mulaiDi(jalur: string): void {
  jest.mocked(usePathname).mockReturnValue(jalur);
  render(<PembaruanOta />);
}

function pindahKe(jalur: string): void {
  jest.mocked(usePathname).mockReturnValue(jalur);
  screen.rerender(<PembaruanOta />);
}

async function kembaliSetelah(ms: number): Promise<void> {
  await advance(ms);
  act(() => setAppState('active'));
  await advance();
}

beforeEach(() => {
  stopClock();
  resetChannel();
  testChannel.hasUpdate = true;
  keyboard.mockReturnValue(false);
});

test('new scripts wait for the keyboard to close, and a failed reload is not tried again', async () => {
  channelFaults.add(/reload/);
  keyboard.mockReturnValue(true);
  mulaiDi('/');
  await advance(10_000);
  expect(testChannel.calls).toEqual(['check', 'fetch']);
  keyboard.mockReturnValue(false);
  await advance(1000);
  expect(testChannel.calls).toEqual(['check', 'fetch', 'reload']);
  await kembaliSetelah(MINUTE_MS);
  expect(testChannel.calls).toHaveLength(3);
});

test('new scripts wait for a half-filled form that lies below the home', async () => {
  const lepas = holdApp();
  mulaiDi('/');
  await advance(10_000);
  expect(testChannel.calls).toEqual(['check', 'fetch']);
  lepas();
  await advance(1000);
  expect(testChannel.calls).toEqual(['check', 'fetch', 'reload']);
});

test.each([
  [20_000, true],
  [35_000, false],
])('coming to the first screen after %i ms reloads: %s; a return to the app always does', async (ms, dimuat) => {
  mulaiDi('/eksekusi-row/create');
  await advance(ms);
  expect(testChannel.calls).not.toContain('reload');
  pindahKe('/');
  await advance(5000);
  expect(testChannel.calls.includes('reload')).toBe(dimuat);
  await kembaliSetelah(MINUTE_MS);
  expect(testChannel.calls).toEqual(['check', 'fetch', 'reload']);
});

test('a channel that checked at the start is asked again only on a return after 30 minutes', async () => {
  scriptUpdates.checksOnLoad = true;
  testChannel.hasUpdate = false;
  mulaiDi('/');
  await kembaliSetelah(25 * MINUTE_MS);
  expect(testChannel.calls).toEqual([]);
  await kembaliSetelah(5 * MINUTE_MS);
  expect(testChannel.calls).toEqual(['check']);
});

test("a channel that can't be used is left alone", async () => {
  scriptUpdates.isUsable = false;
  mulaiDi('/');
  await kembaliSetelah(31 * MINUTE_MS);
  expect(testChannel.calls).toEqual([]);
});
