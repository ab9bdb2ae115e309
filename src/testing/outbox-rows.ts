import { type SqlValue } from '@/platform/database/types';
import { insertRow } from '@/shared/db/sql';
import { getDb } from '@/shared/db/sqlite';
import { enqueueMutation } from '@/shared/mutation-queue/queue/enqueue';

type Row = Record<string, SqlValue>;

let lastId = 0;

/** A row of the outbox with what can't be left out. */
export function queueMutation(user_id: string, more: Row = {}): Promise<void> {
  const fixed = { type: 'create', resource_type: 'temuan', resource_id: 't1', payload: '{}' };
  const times = { client_action_at: 0, created_at: 0, updated_at: 0 };
  return insertRow(getDb(), 'mutation_queue', { id: `m${++lastId}`, user_id, ...fixed, ...times, ...more });
}

/** A row of the photo queue with what can't be left out. */
export function queuePhoto(owner_user_id: string | null, more: Row = {}): Promise<void> {
  const fixed = { local_path: 'file:///a.jpg', resource: 'temuan', resource_client_id: 't1' };
  const times = { captured_at: 0, created_at: 0 };
  return insertRow(getDb(), 'foto_upload_queue', { id: `f${++lastId}`, owner_user_id, ...fixed, ...times, ...more });
}

/** Queues a change of the type "uji.ubah", which a test gives its stand-in server as an extra. */
export const enqueueTestChange = (resourceId: string) =>
  enqueueMutation({ type: 'uji.ubah', resourceType: 'uji', resourceId, payload: null });

/** Queues one such change for each of so many records. */
export async function enqueueTestChanges(count: number, prefix = 'r'): Promise<void> {
  for (let i = 0; i < count; i++) await enqueueTestChange(`${prefix}${i}`);
}

/** How many changes each request held, from a spy on `fetch`. */
export const batchSizes = (spy: { mock: { calls: Parameters<typeof fetch>[] } }) =>
  spy.mock.calls.map(([, init]) => (JSON.parse(init!.body as string) as { mutations: unknown[] }).mutations.length);
