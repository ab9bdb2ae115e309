import { failureText, log } from '@/shared/monitoring/log';

import { downloadForOffline, type OfflineDownloadOptions } from './service';

/** Something that tells of records which will be needed without a network. */
export interface AutoPinTrigger {
  kind: string;
  /** Returns the function that ends it. */
  subscribe: (pin: (resourceId: string) => void) => () => void;
  buildDownloadOptions?: (resourceId: string) => Pick<OfflineDownloadOptions, 'includeFoto'>;
}

/** Returns the function that ends all of them. */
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
        // The others must end too.
      }
    }
  };
}

export async function pinManual(kind: string, resourceId: string, ttlMs: number): Promise<void> {
  await downloadForOffline(kind, resourceId, { ttlMs });
}
