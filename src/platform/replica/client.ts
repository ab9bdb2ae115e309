import type { CommonPowerSyncDatabase, SyncOptions, SyncStatus } from '@powersync/common';

import { appState } from '../app-state';
import type { SqlValue } from '../database/types';
import { network } from '../network';
import { watch } from './live-query';
import { NOT_OPEN, statusOf } from './status';
import type { Replica, ReplicaStatus } from './types';

/** The client library behind our contract. It's loaded and opened with the first call that needs it. */
export function createReplica(open: () => Promise<CommonPowerSyncDatabase>): Replica {
  const listeners = new Set<(status: ReplicaStatus) => void>();
  let status = NOT_OPEN;
  let opening: Promise<CommonPowerSyncDatabase> | null = null;
  /** Connects as somebody has asked for. Null while nobody wants a connection. */
  let reconnect: (() => Promise<void>) | null = null;
  let hasNetwork = true;
  /** All has arrived that the service had when this connection began. */
  let isUpToDate = false;
  /** Disconnected until somebody looks at the app again. */
  let isResting = false;

  function tell(next: SyncStatus): void {
    const syncedBefore = status.lastSyncedAt?.getTime();
    status = statusOf(next);
    isUpToDate = status.connected && (isUpToDate || status.lastSyncedAt?.getTime() !== syncedBefore);
    listeners.forEach((listener) => listener(status));
  }

  /** The service gives a sign of life three times a minute, and each wakes a phone that lies in a pocket. */
  function restUnseen(client: CommonPowerSyncDatabase): void {
    function rest(): void {
      if (!reconnect || !isUpToDate || status.downloading || appState.current() !== 'background') return;
      isResting = true;
      client.disconnect().catch(() => {});
    }
    client.registerListener({ statusChanged: rest });
    appState.subscribe((state) => {
      if (state === 'background') rest();
      // The status tells of a failure.
      else if (state === 'active' && isResting && hasNetwork) reconnect?.().catch(() => {});
    });
  }

  /** The client itself would try to connect every five seconds, also through a whole day without a signal. */
  function followNetwork(client: CommonPowerSyncDatabase): void {
    network.subscribe(({ isConnected, type }) => {
      const hadNetwork = hasNetwork;
      hasNetwork = isConnected || type === 'unknown';
      if (!reconnect || hasNetwork === hadNetwork) return;
      // The status tells of a failure.
      (hasNetwork ? reconnect() : client.disconnect()).catch(() => {});
    });
  }

  async function openAndListen() {
    const client = await open();
    client.registerListener({ statusChanged: tell });
    tell(client.currentStatus);
    followNetwork(client);
    restUnseen(client);
    return client;
  }

  function opened() {
    opening ??= openAndListen().catch((failure: unknown) => {
      opening = null;
      throw failure;
    });
    return opening;
  }

  const replica: Replica = {
    async ready() {
      await opened();
    },
    async connect(connector, { connectionMethod }) {
      const client = await opened();
      reconnect = () => {
        isResting = false;
        return client.connect(
          {
            fetchCredentials: () => connector.fetchCredentials(),
            uploadData: () => connector.uploadData(replica),
          },
          { connectionMethod: connectionMethod as SyncOptions['connectionMethod'] },
        );
      };
      await reconnect();
      // A connection that stands proves the phone's report wrong.
      if (!hasNetwork && !status.connected) await client.disconnect();
    },
    async disconnect() {
      const client = await opening;
      // Not before: an earlier `connect` may have waited for the same opening.
      reconnect = null;
      await client?.disconnect();
    },
    async disconnectAndClear() {
      const client = await opened();
      reconnect = null;
      await client.disconnectAndClear();
    },
    async refreshSchema() {
      const client = await opened();
      // A signal that has come back may have connected it since the caller's own disconnect, and the client then refuses.
      await client.disconnect();
      await client.updateSchema(client.schema);
    },
    async all<Row>(sql: string, params: readonly SqlValue[] = []) {
      return (await opened()).getAll<Row>(sql, [...params]);
    },
    watch(query, onRows, onFailure) {
      const ending = new AbortController();
      opened().then(
        (client) => ending.signal.aborted || watch(client, query, { onRows, onFailure, signal: ending.signal }),
        (failure) => ending.signal.aborted || onFailure(failure),
      );
      return () => ending.abort();
    },
    get status() {
      return status;
    },
    onStatus(listener) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    async countPendingWrites() {
      return (await (await opened()).getUploadQueueStats()).count;
    },
    async nextPendingWrites() {
      const batch = await (await opened()).getCrudBatch();
      return batch && { tables: batch.crud.map(({ table }) => table), complete: () => batch.complete() };
    },
  };
  return replica;
}
