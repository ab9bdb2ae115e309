import type { SyncStatus } from '@powersync/common';

import { statusOf } from './status';

const failure = new Error('Connection closed');

test.each([
  ['a download that goes on after a break', { connected: true, downloading: true }, null],
  ['a break', { connected: false, downloading: true }, failure],
  ['a failed download', { connected: true, downloading: false }, failure],
])('%s is told with the failure %s', (_, { connected, downloading }, told) => {
  const status = { connected, dataFlowStatus: { downloading, downloadError: failure } } as SyncStatus;
  expect(statusOf(status).downloadError).toBe(told);
});
