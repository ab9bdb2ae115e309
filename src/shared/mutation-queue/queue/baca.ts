import type { SqlValue } from '@/platform/database/types';
import { useAuth } from '@/shared/auth/store';
import { getDb } from '@/shared/db/sqlite';
import { MEMBUAT_REKAMAN, tempat, type MutationQueueRow, type MutationStatus } from '@/shared/mutation-queue/row';
import { parseJson } from '@/shared/util/json';

export function bacaMutasi(id: string): Promise<MutationQueueRow | null> {
  return getDb().first<MutationQueueRow>('SELECT * FROM mutation_queue WHERE id = ?', [id]);
}

export interface MutationFilter {
  /** Without it, the signed-in user; without one, everybody. */
  userId?: string;
  status?: MutationStatus | readonly MutationStatus[];
  resourceId?: string;
  resourceType?: string;
  limit?: number;
}

/** The oldest first. */
export function getMutations(filter: MutationFilter = {}): Promise<MutationQueueRow[]> {
  const { userId = useAuth.getState().user?.id, status, resourceId, resourceType, limit = 200 } = filter;
  const kolom = { user_id: userId, status, resource_id: resourceId, resource_type: resourceType };
  const syarat = Object.entries(kolom).flatMap(([nama, nilai]) =>
    nilai === undefined ? [] : [{ nama, nilai: [nilai].flat() }],
  );
  const teks = syarat.map(({ nama, nilai }) => `${nama} IN (${tempat(nilai)})`);
  return getDb().all<MutationQueueRow>(
    `SELECT * FROM mutation_queue WHERE ${['1', ...teks].join(' AND ')} ORDER BY created_at, id LIMIT ?`,
    [...syarat.flatMap(({ nilai }) => nilai), limit],
  );
}

/** The newest one, if several wait. Whether it may still be changed, only the change itself tells. */
export function findPendingMutation(
  type: string,
  resourceType: string,
  resourceId: string,
): Promise<{ id: string } | null> {
  return getDb().first<{ id: string }>(
    `SELECT id FROM mutation_queue
     WHERE type = ? AND resource_type = ? AND resource_id = ? AND status = 'pending'
     ORDER BY created_at DESC, id DESC LIMIT 1`,
    [type, resourceType, resourceId],
  );
}

export async function getOptimisticSnapshot(id: string): Promise<unknown> {
  const row = await bacaMutasi(id);
  return parseJson(row?.optimistic_snapshot ?? 'null') ?? null;
}

async function hitung(syarat: string, nilai: readonly SqlValue[]): Promise<number> {
  const row = await getDb().first<{ jumlah: number }>(
    `SELECT COUNT(*) AS jumlah FROM mutation_queue WHERE ${syarat}`,
    nilai,
  );
  return row?.jumlah ?? 0;
}

/** What was accepted a moment ago counts too. */
export async function countPending(userId = useAuth.getState().user?.id): Promise<number> {
  if (!userId) return 0;
  const status = "status IN ('pending', 'in_flight', 'sync_scheduled', 'conflict', 'suspect')";
  return hitung(`user_id = ? AND ${status}`, [userId]);
}

/** Whether the record's create is still on its way. */
export async function hasUnsyncedCreate(resourceType: string, resourceId: string): Promise<boolean> {
  const status = "status IN ('pending', 'in_flight', 'suspect', 'conflict')";
  const jumlah = await hitung(`resource_type = ? AND resource_id = ? AND type LIKE '%.create' AND ${status}`, [
    resourceType,
    resourceId,
  ]);
  return jumlah > 0;
}

async function bacaBelumDiServer(resourceType: string, resourceId: string | null): Promise<Set<string>> {
  const rows = await getDb().all<{ resource_id: string }>(
    `SELECT resource_id FROM mutation_queue
     WHERE resource_type = ? AND resource_id = COALESCE(?, resource_id) AND ${MEMBUAT_REKAMAN}
     GROUP BY resource_id HAVING MAX(status = 'sync_scheduled') = 0`,
    [resourceType, resourceId],
  );
  return new Set(rows.map((row) => row.resource_id));
}

/** Whether the server has never seen the record: its create is still on its way, or was refused. */
export async function belumDiServer(resourceType: string, resourceId: string): Promise<boolean> {
  return (await bacaBelumDiServer(resourceType, resourceId)).size > 0;
}

/** All records of a type that the server has never seen, for a list. */
export function semuaBelumDiServer(resourceType: string): Promise<Set<string>> {
  return bacaBelumDiServer(resourceType, null);
}
