import { createQueue } from '@/platform/queue';
import { failureText, log } from '@/shared/monitoring/log';
import { onRecordChanged } from '@/shared/mutation-queue/acara';

/** Watches for results that come too late for their patrol, as long as the app runs. Returns the function that ends it. */
export function ikutiHasilTerlambat(): () => void {
  const satuPerSatu = createQueue();
  return onRecordChanged(({ resourceType, resourceId: id, where }) => {
    if (resourceType !== 'inspeksi_rutin_hasil' || where !== 'outbox') return;
    // The first screen loads this file, and hardly any result comes too late.
    void satuPerSatu(async () => (await import('./susulkan-hasil')).susulkanHasil(id)).catch((failure: unknown) =>
      log.warn('[inspeksi-rutin] hasil terlambat belum disusulkan', { id, err: failureText(failure) }),
    );
  });
}
