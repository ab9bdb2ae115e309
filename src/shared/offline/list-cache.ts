import { useAuth } from '@/shared/auth/store';
import { IN_JSON_LIST } from '@/shared/db/sql';
import { getDb } from '@/shared/db/sqlite';
import { failureText, log } from '@/shared/monitoring/log';
import { HOUR_MS } from '@/shared/util/durasi';
import { parseJson } from '@/shared/util/json';
import { whenIdle } from '@/shared/util/when-idle';

import { kabarkan, type Kabar } from './kabar';
import type { CachedListRow } from './merge-pending';
import { photosOfRecord } from './record-photos';
import { IS_KEPT, SETTLED } from './row';
import { cacheId, listKind, noteGone, writeCache } from './write-cache';

const MOST_ROWS = 120;

/** What was last kept of each list, by its kind and part, so that an unchanged one isn't written again. */
const signatures = new Map<string, string>();

/** The lists that still wait to be written. */
const writing = new Set<Promise<void>>();

/** Needed wherever copies are deleted: the next list must be written again even if it is the same. */
export function forgetLists(kind = ''): void {
  for (const list of signatures.keys()) if (list.startsWith(`${kind} `) || !kind) signatures.delete(list);
}

// Signing out empties the table.
useAuth.subscribe(({ user }, previous) => {
  if (user?.id !== previous.user?.id) forgetLists();
});

/** The columns by which a changed row is noticed, as the server names them in its different lists. */
type ListRow = {
  [column in 'status' | 'statusTampil' | 'updatedAt' | 'updated_at' | 'diperbarui']?: string | number | null;
};

const updatedOf = (row: ListRow) => row.updatedAt ?? row.updated_at ?? row.diperbarui ?? '';

function signatureOf(id: string, row: ListRow): string {
  const status = row.status ?? row.statusTampil ?? '';
  return [id, status, updatedOf(row)].join('|');
}

/** The photos are looked for only in the rows that there is a copy of. */
const kabarDari =
  <Row extends object>(getId: (row: Row) => string | null | undefined) =>
  (row: Row): Kabar => ({
    id: getId(row) ?? '',
    updatedAt: updatedOf(row),
    get berfoto() {
      return photosOfRecord(row).length > 0;
    },
  });

interface ListToCache<Row> {
  kind: string;
  /** Which one it is, where several lists of a kind show different records. */
  part?: string;
  userId: string;
  rows: readonly Row[];
  getId: (row: Row) => string | null | undefined;
  /** When the server was asked for the rows. */
  dibaca: number;
}

interface WholeAnswer {
  kind: string;
  userId: string;
  /** Of all its rows. */
  ids: ReadonlySet<string>;
  /** When the server was asked for them. */
  dibaca: number;
  /** Whether the answer would hold the record of this copy if the server still had it. */
  covers: (copy: unknown) => boolean;
}

/**
 * Deletes the copies of records that the server no longer lists: without a signal they would come back. What this phone has
 * changed, or read since, isn't missing from the answer because somebody has deleted it. A refused change holds no copy: it
 * stays in the outbox, and with a signal its record isn't listed either. Never fails.
 */
export async function dropGone({ kind, userId, ids, dibaca, covers }: WholeAnswer): Promise<void> {
  // Rows of an earlier answer would otherwise come after it.
  await Promise.all(writing);
  // The clock was set back meanwhile, and nobody can tell what came after the question.
  if (Date.now() < dibaca) return;
  const among = `FROM offline_downloads
    WHERE kind = ? AND user_id = ? AND pinned_at NOT BETWEEN ? AND ? AND NOT EXISTS (
      SELECT 1 FROM mutation_queue AS change
      WHERE change.resource_id = offline_downloads.resource_id
        AND (status NOT IN ${SETTLED} OR updated_at >= ?))`;
  const values = [listKind(kind), userId, dibaca, Date.now(), dibaca];
  const only = (some: readonly string[]) => [...values, JSON.stringify(some)];
  try {
    const kept = await getDb().all<Pick<CachedListRow, 'resource_id'>>(`SELECT resource_id ${among}`, values);
    const missing = kept.flatMap(({ resource_id }) => (ids.has(resource_id) ? [] : resource_id));
    if (missing.length === 0) return;
    const these = `${among} AND resource_id ${IN_JSON_LIST}`;
    const copies = await getDb().all<CachedListRow>(`SELECT resource_id, data ${these}`, only(missing));
    const gone = copies.flatMap(({ resource_id, data }) => (covers(parseJson(data)) ? resource_id : []));
    const deleted = await getDb().all<Pick<CachedListRow, 'resource_id'>>(
      `DELETE ${these} RETURNING resource_id`,
      only(gone),
    );
    noteGone(
      deleted.map(({ resource_id }) => cacheId(listKind(kind), resource_id)),
      dibaca,
    );
  } catch (failure) {
    log.warn('[offline-cache] baris yang sudah tiada gagal dibuang', { kind, err: failureText(failure) });
  }
}

/** Keeps the order of the rows as times that lie behind each other: a copy is also renewed when its record is read alone. */
async function noteOrder(kind: string, userId: string, ids: readonly string[], dibaca: number): Promise<void> {
  const sql = `UPDATE offline_downloads SET last_accessed_at = ? - place.key FROM json_each(?) AS place
    WHERE kind = ? AND user_id = ? AND resource_id = place.value`;
  await getDb().run(sql, [dibaca, JSON.stringify(ids), listKind(kind), userId]);
}

/** Keeps the beginning of a list for times without a network, once the app has nothing better to do. */
export function scheduleListCache<Row extends object>({
  kind,
  part = '',
  userId,
  rows,
  getId,
  dibaca,
}: ListToCache<Row>): void {
  if (!userId) return;
  const list = `${kind} ${part}`;
  whenIdle(() => void kabarkan(kind, rows.map(kabarDari(getId))));
  const kept = rows.slice(0, MOST_ROWS).flatMap((data) => {
    const resourceId = getId(data);
    return resourceId && !resourceId.startsWith('draft:') ? [{ kind: listKind(kind), resourceId, data }] : [];
  });
  if (kept.length === 0) return;

  // With the hour in it, an unchanged list too is written again: its copies last from when it was last seen, as over a weekend.
  const hour = Math.floor(Date.now() / HOUR_MS);
  const signature = [userId, hour, ...kept.map(({ resourceId, data }) => signatureOf(resourceId, data))].join();
  if (signatures.get(list) === signature) return;
  signatures.set(list, signature);

  async function write(): Promise<void> {
    // Deleted, signed out or replaced in the meantime: a late write would bring old copies back.
    if (signatures.get(list) !== signature) return;
    const ids = kept.map(({ resourceId }) => resourceId);
    try {
      await writeCache(getDb(), userId, kept, dibaca);
      await noteOrder(kind, userId, ids, dibaca);
    } catch (failure) {
      forgetLists(kind);
      log.warn('[offline-cache] gagal cache baris list', { kind, err: failureText(failure) });
    }
  }
  const written = new Promise<void>((resolve) => whenIdle(() => void write().then(resolve)));
  writing.add(written);
  void written.then(() => writing.delete(written));
}

/** The copies of these records, however old they are. */
export function readCopiesOf(kind: string, userId: string, ids: readonly string[]): Promise<CachedListRow[]> {
  return getDb().all<CachedListRow>(
    `SELECT resource_id, data, pinned_at FROM offline_downloads
     WHERE kind = ? AND user_id = ? AND resource_id ${IN_JSON_LIST}`,
    [listKind(kind), userId, JSON.stringify(ids)],
  );
}

/** Those that were read or changed last, in the order of their list. Empty when the database can't be read. */
export async function readCachedList(kind: string, userId: string, limit = MOST_ROWS): Promise<CachedListRow[]> {
  try {
    return await getDb().all<CachedListRow>(
      `SELECT resource_id, data, pinned_at FROM (
         SELECT * FROM offline_downloads WHERE kind = ? AND user_id = ? AND ${IS_KEPT}
         ORDER BY expires_at DESC, pinned_at DESC LIMIT ?)
       ORDER BY last_accessed_at DESC`,
      [listKind(kind), userId, Date.now(), limit],
    );
  } catch (failure) {
    log.warn('[offline-cache] gagal baca cache list', { kind, err: failureText(failure) });
    return [];
  }
}
