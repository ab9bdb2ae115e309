import { act } from '@testing-library/react-native';

import { setAppState } from '@/platform/app-state/index.node';
import { receiver } from '@/platform/location/index.node';

import { advance } from './clock';

/** Puts the phone away for an hour. When it is taken out again, it doesn't find itself. The test has stopped the clock. */
export async function putAwayForAnHour(): Promise<void> {
  act(() => setAppState('background'));
  await advance(3_600_000);
  receiver.position = null;
  act(() => setAppState('active'));
  await advance();
}
