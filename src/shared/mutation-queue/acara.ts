import { buatAcara } from '@/shared/util/acara';

import { ON_ITS_WAY, type MutationQueueRow, type MutationStatus } from './row';

export interface RecordChange {
  resourceType: string;
  resourceId: string;
  /** "outbox": a change of it was queued, refused or taken back. "server": the server has another record than before. */
  where: 'outbox' | 'server';
}

/** Tells screens that what they have read of a record is out of date because of something this phone did. */
export const { dengarkan: onRecordChanged, umumkan: emitRecordChanged } = buatAcara<RecordChange>();

/** Tells of the rows that the server has accepted or refused. One that only goes again has changed nothing. */
export function emitVerdicts(verdicts: readonly { row: MutationQueueRow; status: MutationStatus }[]): void {
  for (const { row, status } of verdicts) {
    if (ON_ITS_WAY.includes(status)) continue;
    const where = status === 'sync_scheduled' ? 'server' : 'outbox';
    emitRecordChanged({ resourceType: row.resource_type, resourceId: row.resource_id, where });
  }
}
