import { type SqlValue } from '@/platform/database/types';
import { getDb } from '@/shared/db/sqlite';

type Row = Record<string, SqlValue>;

export async function insertRow(table: string, row: Row): Promise<void> {
  const columns = Object.keys(row);
  const places = columns.map(() => '?');
  await getDb().run(`INSERT INTO ${table} (${columns.join()}) VALUES (${places.join()})`, Object.values(row));
}

let lastId = 0;

/** For tests: a row of the outbox with what can't be left out. */
export function queueMutation(user_id: string, more: Row = {}): Promise<void> {
  const fixed = { type: 'create', resource_type: 'temuan', resource_id: 't1', payload: '{}' };
  const times = { client_action_at: 0, created_at: 0, updated_at: 0 };
  return insertRow('mutation_queue', { id: `m${++lastId}`, user_id, ...fixed, ...times, ...more });
}

/** For tests: a row of the photo queue with what can't be left out. */
export function queuePhoto(owner_user_id: string | null, more: Row = {}): Promise<void> {
  const fixed = { local_path: 'file:///a.jpg', resource: 'temuan', resource_client_id: 't1' };
  const times = { captured_at: 0, created_at: 0 };
  return insertRow('foto_upload_queue', { id: `f${++lastId}`, owner_user_id, ...fixed, ...times, ...more });
}
