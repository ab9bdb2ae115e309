import { create } from 'zustand';

import { createFaults } from '../test-faults';
import type { ScriptUpdates, UseUpdatePending } from './types';

/** What a test sets and looks at. `calls` names what the app has asked of the channel, in order. */
export const testChannel = { hasUpdate: false, calls: [] as string[] };

/** Matched against "check", "fetch" and "reload". */
export const channelFaults = createFaults();

const usePending = create(() => false);

function call(operation: string): Promise<void> {
  testChannel.calls.push(operation);
  return channelFaults.check(operation);
}

export const scriptUpdates: ScriptUpdates = {
  isUsable: true,
  checksOnLoad: false,
  check: () => call('check').then(() => testChannel.hasUpdate),
  fetch: () => call('fetch').then(() => usePending.setState(true)),
  reload: () => call('reload'),
};

export const useUpdatePending: UseUpdatePending = () => usePending();

export function resetChannel(): void {
  Object.assign(testChannel, { hasUpdate: false, calls: [] });
  Object.assign(scriptUpdates, { isUsable: true, checksOnLoad: false });
  usePending.setState(false);
  channelFaults.clear();
}
