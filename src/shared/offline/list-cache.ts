import { useAuth } from '@/shared/auth/store';
import { IN_JSON_LIST } from '@/shared/db/sql';
import { getDb } from '@/shared/db/sqlite';
import { failureText, log } from '@/shared/monitoring/log';
import { DAY_MS } from '@/shared/util/durasi';
import { whenIdle } from '@/shared/util/when-idle';

import { kabarkan, type Kabar } from './kabar';
import { readNotes } from './copies';
import type { CachedListRow, ChangedListRow } from './merge-pending';
import { photosOfRecord } from './record-photos';
import { listKind, writeCache } from './write-cache';

const MOST_ROWS = 120;

/** What was last kept of each kind's list, so that an unchanged one isn't written again. */
const signatures = new Map<string, string>();

/** Needed wherever copies are deleted: the next list must be written again even if it is the same. */
export function forgetLists(kind?: string): void {
  if (kind === undefined) signatures.clear();
  else signatures.delete(kind);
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
  userId: string;
  rows: readonly Row[];
  getId: (row: Row) => string | null | undefined;
  /** When the server was asked for the rows. */
  dibaca: number;
}

/** Keeps the beginning of a list for times without a network, once the app has nothing better to do. */
export function scheduleListCache<Row extends object>({ kind, userId, rows, getId, dibaca }: ListToCache<Row>): void {
  if (!userId) return;
  whenIdle(() => void kabarkan(kind, rows.map(kabarDari(getId))));
  const kept = rows.slice(0, MOST_ROWS).flatMap((data) => {
    const resourceId = getId(data);
    return resourceId && !resourceId.startsWith('draft:') ? [{ kind: listKind(kind), resourceId, data }] : [];
  });
  if (kept.length === 0) return;

  // With the day in it, an unchanged list too is written again before its copies expire.
  const day = Math.floor(Date.now() / DAY_MS);
  const signature = [userId, day, ...kept.map(({ resourceId, data }) => signatureOf(resourceId, data))].join();
  if (signatures.get(kind) === signature) return;
  signatures.set(kind, signature);

  whenIdle(() => {
    // Deleted, signed out or replaced in the meantime: a late write would bring old copies back.
    if (signatures.get(kind) !== signature) return;
    writeCache(getDb(), userId, kept, dibaca).catch((failure: unknown) => {
      forgetLists(kind);
      log.warn('[offline-cache] gagal cache baris list', { kind, err: failureText(failure) });
    });
  });
}

/**
 * The copies of the records with these changes, each with its row as it was before them. A change that has no note of that was
 * never laid over the copies.
 */
export async function readChangedCopies(
  kind: string,
  userId: string,
  changes: readonly { id: string; resource_id: string }[],
): Promise<ChangedListRow[]> {
  if (changes.length === 0) return [];
  const copies = await getDb().all<CachedListRow>(
    `SELECT resource_id, data, pinned_at FROM offline_downloads
     WHERE kind = ? AND user_id = ? AND resource_id ${IN_JSON_LIST}`,
    [listKind(kind), userId, JSON.stringify(changes.map(({ resource_id }) => resource_id))],
  );
  const notes = await readNotes(
    getDb(),
    changes.map(({ id }) => id),
  );
  return copies.map((copy) => {
    const noted = changes.find(({ id, resource_id }) => resource_id === copy.resource_id && notes.has(id));
    const row = noted && notes.get(noted.id)!.find((note) => note.kind === listKind(kind));
    return { ...copy, before: row?.data ?? copy.data };
  });
}

/** The newest first. Empty when the database can't be read. */
export async function readCachedList(kind: string, userId: string, limit = MOST_ROWS): Promise<CachedListRow[]> {
  try {
    return await getDb().all<CachedListRow>(
      `SELECT resource_id, data, pinned_at FROM offline_downloads
       WHERE kind = ? AND user_id = ? AND (expires_at IS NULL OR expires_at > ?)
       ORDER BY pinned_at DESC LIMIT ?`,
      [listKind(kind), userId, Date.now(), limit],
    );
  } catch (failure) {
    log.warn('[offline-cache] gagal baca cache list', { kind, err: failureText(failure) });
    return [];
  }
}
