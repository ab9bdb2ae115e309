import { act } from '@testing-library/react-native';

import { setAppState } from '@/platform/app-state/index.node';
import { fileFaults } from '@/platform/files/index.node';
import { keyValueFaults } from '@/platform/key-value/index.node';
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

/**
 * Ends the app as Android does behind a camera or a call. What its screens would do when they are closed reaches neither the
 * files nor the drafts.
 */
export async function endInBackground({ unmount }: { unmount: () => void }): Promise<void> {
  act(() => setAppState('background'));
  await untilQuiet();
  fileFaults.add(/^remove/);
  keyValueFaults.add(/^set/);
  unmount();
  act(() => setAppState('active'));
  await untilQuiet();
  fileFaults.clear();
  keyValueFaults.clear();
}

/** Lets files and the database answer, which a stopped clock doesn't drive. */
async function untilQuiet(): Promise<void> {
  for (let time = 0; time < 5; time += 1) await advance(10);
}
