import type { CommonPowerSyncDatabase } from '@powersync/common';

import { setAppState } from '../app-state/index.node';
import { setNetworkState } from '../network/index.node';
import { createReplica } from './client';
import type { ReplicaConnector } from './types';

/** The library's client, which goes on trying from its `connect` to its `disconnect`. */
function openClient({ connected = false } = {}) {
  const client = { isTrying: false };
  const setTrying = (isTrying: boolean) => () => Promise.resolve(void (client.isTrying = isTrying));
  const listeners: ((status: object) => void)[] = [];
  const library = {
    registerListener: ({ statusChanged }: { statusChanged: (status: object) => void }) => listeners.push(statusChanged),
    currentStatus: { connected, dataFlowStatus: {} },
    connect: setTrying(true),
    disconnect: setTrying(false),
    updateSchema: () =>
      client.isTrying ? Promise.reject(new Error('Cannot update schema while connected')) : Promise.resolve(),
  };
  const replica = createReplica(() => Promise.resolve(library as unknown as CommonPowerSyncDatabase));
  return {
    client,
    replica,
    connect: () => replica.connect({} as ReplicaConnector, { connectionMethod: 'http' }),
    tell: (syncedAt: number, downloading: boolean) =>
      listeners.forEach((hear) =>
        hear({ connected: true, lastSyncedAt: new Date(syncedAt), dataFlowStatus: { downloading } }),
      ),
  };
}

const signal = (isConnected: boolean) => setNetworkState({ isConnected, type: isConnected ? 'cellular' : 'none' });
afterEach(() => signal(true));

test('the replica tries to connect only while there is a network, and at once when it is back', async () => {
  const { client, replica, connect } = openClient();
  signal(false);
  await connect();
  expect(client.isTrying).toBe(false);
  signal(true);
  expect(client.isTrying).toBe(true);
  signal(false);
  expect(client.isTrying).toBe(false);

  await replica.disconnect();
  signal(true);
  expect(client.isTrying).toBe(false);
});

test('a connection that stands is kept, although the phone reports no network', async () => {
  const { client, connect } = openClient({ connected: true });
  signal(false);
  await connect();
  expect(client.isTrying).toBe(true);
});

test('who signs out while the replica still opens isn’t connected again by the next network', async () => {
  const { client, replica, connect } = openClient();
  await Promise.all([connect(), replica.disconnect()]);
  signal(false);
  signal(true);
  expect(client.isTrying).toBe(false);
});

test('the tables are renewed although a signal has just connected the replica, and the next signal connects it again', async () => {
  const { client, replica, connect } = openClient();
  await connect();
  await replica.refreshSchema();
  signal(false);
  signal(true);
  expect(client.isTrying).toBe(true);
});

test('while nobody looks at the app, the replica fetches what is new and then rests until somebody does', async () => {
  const { client, replica, connect, tell } = openClient();
  await connect();
  tell(1, true);
  setAppState('background');
  expect(client.isTrying).toBe(true);
  tell(2, false);
  expect(client.isTrying).toBe(false);
  setAppState('active');
  expect(client.isTrying).toBe(true);

  tell(3, false);
  setAppState('background');
  await replica.disconnect();
  setAppState('active');
  expect(client.isTrying).toBe(false);
});
