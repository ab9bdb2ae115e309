import { giveUpFotosOfDeleted } from '@/shared/foto-queue/queue/buang';
import { countFotosOf } from '@/shared/foto-queue/queue/hitung';
import { emitRecordChanged } from '@/shared/mutation-queue/acara';
import { getMutation, getMutationsOfRecord } from '@/shared/mutation-queue/queue/baca';
import { removeMutation, retryNow } from '@/shared/mutation-queue/queue/enqueue';
import { DROPPED_ON_PHONE, droppedAfter } from '@/shared/mutation-queue/queue/hasil';
import { createsRecord, isRefusedOutright, REFUSED, type MutationQueueRow } from '@/shared/mutation-queue/row';
import { discardUnsent } from '@/shared/sync/discard-unsent';

import { ORPHAN_TYPES } from '../data/list';

function kabarkan({ resource_type, resource_id }: MutationQueueRow): void {
  emitRecordChanged({ resourceType: resource_type, resourceId: resource_id, where: 'outbox' });
}

const batalDiHp = ({ last_error }: MutationQueueRow) => last_error?.startsWith(DROPPED_ON_PHONE) ?? false;

function batalKarena(row: MutationQueueRow, sebab: MutationQueueRow): boolean {
  return row.status === 'dropped' && row.user_id === sebab.user_id && row.last_error === droppedAfter(sebab.type);
}

/**
 * Sends a refused change again, with the later ones that were dropped because of it. Without them a report would arrive as
 * a draft that no approver sees. The retry of such a later one starts at the refused change too: alone it would submit a
 * report without its edit, or be told that the report doesn't exist.
 */
export async function ulangiMutasi(id: string): Promise<void> {
  const row = await getMutation(id);
  if (!row || !REFUSED.includes(row.status)) return;
  const rekaman = await getMutationsOfRecord(row.resource_type, row.resource_id);
  const ditolak = rekaman.filter(({ status }) => REFUSED.includes(status));
  const tempat = (dicari: MutationQueueRow) => ditolak.findIndex((satu) => satu.id === dicari.id);

  const awal =
    ditolak
      .slice(0, tempat(row))
      .filter((satu) => batalKarena(row, satu) && !batalDiHp(satu))
      .at(-1) ?? row;
  const lanjutan = ditolak.slice(tempat(awal) + 1).filter((satu) => batalKarena(satu, awal));
  await retryNow(
    awal.id,
    lanjutan.map((satu) => satu.id),
  );
  kabarkan(row);
}

/** Whether the server's answer to this change shows that it doesn't have the record. */
function tidakAdaDiServer(row: MutationQueueRow): boolean {
  if (!isRefusedOutright(row)) return false;
  return createsRecord(row.type) || (row.error_category === 'deleted_record' && !batalDiHp(row));
}

/** How many photos will never arrive once these changes are deleted. */
export async function hitungFotoIkutBatal(ids: readonly string[]): Promise<number> {
  const rows = await Promise.all(ids.map((id) => getMutation(id)));
  const laporanIds = rows.flatMap((row) => (row && createsRecord(row.type) ? row.resource_id : []));
  return countFotosOf({ editIds: [...ids], laporanIds });
}

/**
 * Deletes a change without sending it. When that leaves a report which the server doesn't have and never will, its photos
 * are marked as orphans: they would otherwise be uploaded and refused for ever.
 */
export function hapusMutasi(id: string): Promise<void> {
  return discardUnsent(async () => {
    const row = await getMutation(id);
    if (!row) return;
    await removeMutation(id);
    const sisa = await getMutationsOfRecord(row.resource_type, row.resource_id);
    if (tidakAdaDiServer(row) && !sisa.some(({ type }) => createsRecord(type))) {
      await giveUpFotosOfDeleted(ORPHAN_TYPES, row.resource_id);
    }
    kabarkan(row);
  });
}
