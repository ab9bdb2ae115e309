import { createQueue } from '@/platform/queue';
import { onFotoUploaded } from '@/shared/foto-queue/acara';
import { failureText, log } from '@/shared/monitoring/log';
import { onRecordChanged } from '@/shared/mutation-queue/acara';

// One after the other, so that an answer from before never replaces a newer one.
const bergiliran = createQueue();

/** Resolves when the copies have all that the server has accepted so far. */
export const salinanTuntas = () => bergiliran(() => {});

/**
 * Keeps the offline copies of a type's records up to date, whatever screen is open: most changes are accepted while none of
 * theirs is, and the outbox forgets them some minutes later. Returns the function that ends it.
 */
export function jagaSalinan(resourceType: string, salin: (id: string) => Promise<void>): () => void {
  function perbarui(id: string): void {
    bergiliran(() => salin(id)).catch((failure: unknown) => {
      log.warn(`[${resourceType.replaceAll('_', '-')}] salin cache offline gagal`, { id, err: failureText(failure) });
    });
  }
  const berhenti = [
    onRecordChanged((berubah) => {
      if (berubah.resourceType === resourceType && berubah.where === 'server') perbarui(berubah.resourceId);
    }),
    onFotoUploaded(({ laporanType, laporanId }) => {
      if (laporanType === resourceType) perbarui(laporanId);
    }),
  ];
  return () => berhenti.forEach((satu) => satu());
}
