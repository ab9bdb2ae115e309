import * as v from 'valibot';

import type { ConnectOptions, Replica, ReplicaConnector, ReplicaCredentials } from '@/platform/replica/types';
import { apiClient } from '@/shared/api/client';
import { log } from '@/shared/monitoring/log';

const jawabanToken = v.object({
  powersync_url: v.string(),
  token: v.string(),
  /** Unix seconds. */
  expires_at: v.number(),
});
export type PowerSyncTokenResponse = v.InferOutput<typeof jawabanToken>;

export const SYNC_OPTIONS: ConnectOptions = { connectionMethod: 'http' };

let akhirToken: number | null = null;

/** When the last token that the sync service got runs out, in epoch milliseconds. A live stream asks for a new one in time. */
export const akhirTokenReplika = (): number | null => akhirToken;

export class DorirurConnector implements ReplicaConnector {
  async fetchCredentials(): Promise<ReplicaCredentials> {
    try {
      const { data } = await apiClient.post('/api/powersync/token');
      const { powersync_url, token, expires_at } = v.parse(jawabanToken, data);
      akhirToken = expires_at * 1000;
      return { endpoint: powersync_url, token, expiresAt: new Date(akhirToken) };
    } catch (failure) {
      log.error('PowerSync token fetch failed', failure);
      throw failure;
    }
  }

  /** People's changes reach the server through the app's own queue; whatever was written here goes nowhere. */
  async uploadData(replica: Replica): Promise<void> {
    const batch = await replica.nextPendingWrites();
    if (!batch) return;
    if (batch.tables.length > 0) {
      log.warn(
        'PowerSync CRUD batch tidak kosong padahal jalur tulis PS dimatikan — ada tabel PS yang ditulis lokal. Batch di-drain.',
        { ops: batch.tables.length, tables: [...new Set(batch.tables)].join(', ') },
      );
    }
    await batch.complete();
  }
}
