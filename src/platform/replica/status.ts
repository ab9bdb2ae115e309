import type { SyncStatus } from '@powersync/common';

import type { ReplicaStatus } from './types';

export const NOT_OPEN: ReplicaStatus = {
  connected: false,
  connecting: false,
  downloading: false,
  uploading: false,
  hasSynced: false,
  lastSyncedAt: null,
  downloadError: null,
  uploadError: null,
  progress: null,
};

export function statusOf(status: SyncStatus): ReplicaStatus {
  const { downloading, uploading, downloadError, uploadError } = status.dataFlowStatus;
  const progress = status.downloadProgress;
  return {
    connected: status.connected,
    connecting: status.connecting,
    downloading: downloading ?? false,
    uploading: uploading ?? false,
    hasSynced: status.hasSynced ?? false,
    lastSyncedAt: status.lastSyncedAt ?? null,
    // The client keeps the failure of an earlier connection until a download is complete.
    downloadError: (!(status.connected && downloading) && downloadError) || null,
    uploadError: uploadError ?? null,
    progress: progress && {
      fraction: progress.downloadedFraction,
      done: progress.downloadedOperations,
      total: progress.totalOperations,
    },
  };
}
