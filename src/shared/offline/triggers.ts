import { failureText, log } from '@/shared/monitoring/log';

import { downloadForOffline, type OfflineDownloadOptions } from './download';

/** A source of records that will be needed offline and should be pinned. */
export interface AutoPinTrigger {
  kind: string;
  /** Returns the function that stops it. */
  subscribe: (pin: (resourceId: string) => void) => () => void;
  buildDownloadOptions?: (resourceId: string) => Pick<OfflineDownloadOptions, 'includeFoto'>;
}

/** Starts the triggers, and returns the function that stops them all. @public The app itself doesn't call it. */
export function setupAutoPinTriggers(triggers: readonly AutoPinTrigger[]): () => void {
  const stops = triggers.map(({ kind, subscribe, buildDownloadOptions }) =>
    subscribe((resourceId) => {
      const { includeFoto } = buildDownloadOptions?.(resourceId) ?? {};
      downloadForOffline(kind, resourceId, { autoPinned: true, includeFoto }).catch((failure: unknown) =>
        log.warn('auto-pin download failed', { kind, resourceId, err: failureText(failure) }),
      );
    }),
  );
  return () => {
    for (const stop of stops) {
      try {
        stop();
      } catch {
        // A failure here must not keep the other triggers from stopping.
      }
    }
  };
}

export async function pinManual(kind: string, resourceId: string, ttlMs: number): Promise<void> {
  await downloadForOffline(kind, resourceId, { ttlMs });
}
