import { act } from '@testing-library/react-native';

import { setAppState } from '@/platform/app-state/index.node';
import { fileFaults } from '@/platform/files/index.node';
import { keyValueFaults } from '@/platform/key-value/index.node';
import { receiver } from '@/platform/location/index.node';
import { openForms } from '@/shared/form/draft';

import { advance, untilDrawn } from './clock';

/** Puts the phone away for an hour. When it is taken out again, it doesn't find itself. The test has stopped the clock. */
export async function putAwayForAnHour(): Promise<void> {
  act(() => setAppState('background'));
  await advance(3_600_000);
  receiver.position = null;
  act(() => setAppState('active'));
  await advance();
}

/**
 * Ends the app at once, as an empty battery does. What its screens would do when they are closed reaches neither the files nor the
 * drafts.
 */
export async function endAtOnce({ unmount }: { unmount: () => void }): Promise<void> {
  fileFaults.add(/^remove/);
  keyValueFaults.add(/^set/);
  unmount();
  await untilQuiet();
  fileFaults.clear();
  keyValueFaults.clear();
  // The next run of the app begins without any.
  openForms.clear();
}

/** Ends the app as Android does behind a camera or a call. */
export async function endInBackground(screen: { unmount: () => void }): Promise<void> {
  act(() => setAppState('background'));
  await untilQuiet();
  await endAtOnce(screen);
  act(() => setAppState('active'));
}

/** Lets files and the database answer. */
function untilQuiet(): Promise<void> {
  let turns = 0;
  return untilDrawn(() => ++turns > 50);
}
