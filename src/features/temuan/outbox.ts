import type { Statements } from '@/platform/database/types';
import { getMutationsOfRecord } from '@/shared/mutation-queue/queue/baca';
import { isRefusedOutright, type MutationQueueRow } from '@/shared/mutation-queue/row';

export const JENIS_CREATE = 'temuan.create';

/** Whether the server certainly lacks what this create brings: it waits and was never sent in vain, or it was refused. */
export const bisaDiganti = (create: Pick<MutationQueueRow, 'status' | 'error_category'>): boolean =>
  isRefusedOutright(create) || (create.status === 'pending' && create.error_category !== 'transient');

/**
 * The create of a finding that can still be written anew, with all its fields and photos. Null when the server has the
 * finding or may have it: then only an edit can follow.
 */
export async function createTemuanYangBisaDiganti(id: string, db?: Statements): Promise<MutationQueueRow | null> {
  const create = (await getMutationsOfRecord('temuan', id, db)).find(({ type }) => type === JENIS_CREATE);
  return create && bisaDiganti(create) ? create : null;
}
