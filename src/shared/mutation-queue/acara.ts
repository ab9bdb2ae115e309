import { buatAcara } from '@/shared/util/acara';
import { tunggu } from '@/shared/util/tunggu';

import { ACCEPTED, ON_ITS_WAY, type MutationQueueRow, type MutationStatus } from './row';

export interface RecordChange {
  resourceType: string;
  resourceId: string;
  /** "outbox": a change of it was queued, refused or taken back. "server": the server has another record than before. */
  where: 'outbox' | 'server';
  /** What the user has just made of it at the server: its status, or null when he has deleted it. */
  status?: string | null;
}

/** Tells screens that what they have read of a record is out of date because of something this phone did. */
export const { dengarkan: onRecordChanged, umumkan: emitRecordChanged } = buatAcara<RecordChange>();

/**
 * For whoever reads a lot after a change: begins at once, and does it once more for all changes that come meanwhile. After weeks
 * without a signal, hundreds follow each other. Returns the function that ends it.
 */
export function followRecordChanges(
  concerns: (change: RecordChange) => boolean,
  work: () => Promise<unknown>,
  pauseMs = 100,
): () => void {
  let isRunning = false;
  let isDue = false;
  async function run(): Promise<void> {
    isRunning = true;
    while (isDue) {
      // The outbox tells of each row of a batch at once.
      await Promise.resolve();
      isDue = false;
      await work().catch(() => {});
      await tunggu(pauseMs);
    }
    isRunning = false;
  }
  const stop = onRecordChanged((change) => {
    if (!concerns(change)) return;
    isDue = true;
    if (!isRunning) void run();
  });
  return () => {
    stop();
    isDue = false;
  };
}

/** Tells of the rows that the server has accepted or refused. One that only goes again has changed nothing. */
export function emitVerdicts(verdicts: readonly { row: MutationQueueRow; status: MutationStatus }[]): void {
  for (const { row, status } of verdicts) {
    if (ON_ITS_WAY.includes(status)) continue;
    const where = status === ACCEPTED ? 'server' : 'outbox';
    emitRecordChanged({ resourceType: row.resource_type, resourceId: row.resource_id, where });
  }
}
