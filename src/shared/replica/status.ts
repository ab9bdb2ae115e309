import { useSyncExternalStore } from 'react';

import { NOT_OPEN } from '@/platform/replica/status';
import type { ReplicaStatus } from '@/platform/replica/types';
import { samaDangkal } from '@/shared/util/pembanding';

import { getPowerSync } from './powersync';

export interface PowerSyncStatusSnapshot {
  connected: boolean;
  connecting: boolean;
  downloading: boolean;
  uploading: boolean;
  /** Everything has arrived once. */
  hasSynced: boolean;
  /** Epoch milliseconds. */
  lastSyncedAt: number | null;
  downloadError: string | null;
  uploadError: string | null;
  /** How far the running download is, from 0 to 1; null as long as its size is unknown. */
  progress: number | null;
  progressCurrent: number | null;
  progressTotal: number | null;
}

export const pesanGalat = (failure: Error) => failure.message || String(failure);

function toSnapshot(status: ReplicaStatus): PowerSyncStatusSnapshot {
  const { connected, connecting, downloading, uploading, hasSynced, progress } = status;
  return {
    connected,
    connecting,
    downloading,
    uploading,
    hasSynced,
    lastSyncedAt: status.lastSyncedAt?.getTime() ?? null,
    downloadError: status.downloadError && pesanGalat(status.downloadError),
    uploadError: status.uploadError && pesanGalat(status.uploadError),
    progress: progress && Number.isFinite(progress.fraction) ? progress.fraction : null,
    progressCurrent: progress?.done ?? null,
    progressTotal: progress?.total ?? null,
  };
}

function subscribe(onChange: () => void): () => void {
  const replica = getPowerSync();
  // Nobody else may open it: without a server session it isn't connected. Only then does it tell of earlier syncs.
  replica.ready().catch(() => {});
  return replica.onStatus(onChange);
}

/** The hook redraws its screen only when something in its part of the status has changed. */
function createStatusHook<Part extends object>(partOf: (status: ReplicaStatus) => Part): () => Part {
  let held = partOf(NOT_OPEN);
  const read = () => {
    const part = partOf(getPowerSync().status);
    if (!samaDangkal(part, held)) held = part;
    return held;
  };
  return () => useSyncExternalStore(subscribe, read, read);
}

export const usePowerSyncStatus = createStatusHook(toSnapshot);

/** The sync flags without the progress, so that a download doesn't redraw lists. */
export const usePowerSyncSyncFlags = createStatusHook(({ connected, hasSynced, downloading }) => ({
  connected,
  hasSynced,
  downloading,
}));
