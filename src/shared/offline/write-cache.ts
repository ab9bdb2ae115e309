import type { Statements } from '@/platform/database/types';
import { DAY_MS } from '@/shared/util/durasi';

export const OFFLINE_RETENTION_DAYS = 3;
export const OFFLINE_RETENTION_MS = OFFLINE_RETENTION_DAYS * DAY_MS;

const ROWS_PER_STATEMENT = 40;

/** How the kind of a copy ends that is a row of a list. */
export const LIST_SUFFIX = '#list';

/**
 * Copies and pins of one record share a row. A fresh copy leaves a saved record its photos, its mark and its end: no write
 * shortens the time that it is kept. Only what another user had saved becomes a mere copy. A row of a list keeps its place
 * there. What was read before the stored copy was written doesn't replace it, unless that seems to be from the future because
 * the clock was set back.
 */
const UPDATE = `ON CONFLICT (id) DO UPDATE SET
  user_id = excluded.user_id,
  data = excluded.data,
  pinned_at = excluded.pinned_at,
  last_accessed_at = CASE WHEN user_id = excluded.user_id AND kind LIKE '%${LIST_SUFFIX}'
    THEN last_accessed_at ELSE excluded.last_accessed_at END,
  auto_pinned = CASE WHEN user_id = excluded.user_id THEN auto_pinned ELSE 0 END,
  saved_at = CASE WHEN user_id = excluded.user_id THEN saved_at END,
  heard = CASE WHEN user_id = excluded.user_id THEN heard END,
  outdated_at = CASE WHEN user_id = excluded.user_id THEN outdated_at END,
  read_at = CASE WHEN user_id = excluded.user_id THEN COALESCE(excluded.read_at, read_at) ELSE excluded.read_at END,
  expires_at = CASE
    WHEN user_id <> excluded.user_id THEN excluded.expires_at
    WHEN auto_pinned = 1 THEN expires_at
    ELSE MAX(COALESCE(expires_at, 0), excluded.expires_at) END
  WHERE user_id <> excluded.user_id OR pinned_at NOT BETWEEN excluded.pinned_at + 1 AND ?`;

export interface CacheEntry {
  kind: string;
  resourceId: string;
  /** Null or undefined is left out. */
  data: unknown;
}

/** The kind under which a record is stored a second time, as a row of its list. */
export const listKind = (kind: string) => kind + LIST_SUFFIX;

export const cacheId = (kind: string, resourceId: string) => `${kind}:${resourceId}`;

/** The ids of a record's own copy and of the one in its list. */
export const copyIds = (kind: string, resourceId: string) => [
  cacheId(kind, resourceId),
  cacheId(listKind(kind), resourceId),
];

/** When the phone has heard that a record is gone, by the ids of its copies. */
const goneSince = new Map<string, number>();

/** Keeps a read that was under way at this time from bringing deleted copies back. */
export function noteGone(ids: readonly string[], since: number): void {
  for (const id of ids) goneSince.set(id, since);
}

/** A time that is still to come was noted before the clock was set back, and proves nothing. */
function wasReadBeforeGone(id: string, dibaca: number): boolean {
  const since = goneSince.get(id) ?? 0;
  return dibaca < since && since <= Date.now();
}

interface Origin {
  /** The copies hold changes of this phone over what they held before. The server wasn't asked for them. */
  isOwnChange?: boolean;
}

export async function writeCache(
  db: Statements,
  userId: string,
  entries: readonly CacheEntry[],
  /** When the records were read, or changed on this phone. */
  dibaca: number,
  { isOwnChange = false }: Origin = {},
): Promise<void> {
  const withData = entries.filter(({ data }) => data !== null && data !== undefined);
  // Of two entries with one id, the later replaces the earlier.
  const unique = new Map(withData.map((entry) => [cacheId(entry.kind, entry.resourceId), entry]));
  const current = [...unique].filter(([id]) => !wasReadBeforeGone(id, dibaca));
  const rows = current.map(([id, { kind, resourceId, data }]) => [
    id,
    userId,
    kind,
    resourceId,
    JSON.stringify(data),
    dibaca,
    dibaca,
    dibaca + OFFLINE_RETENTION_MS,
    isOwnChange ? null : dibaca,
  ]);
  for (let start = 0; start < rows.length; start += ROWS_PER_STATEMENT) {
    const chunk = rows.slice(start, start + ROWS_PER_STATEMENT);
    await db.run(
      `INSERT INTO offline_downloads
         (id, user_id, kind, resource_id, data, pinned_at, last_accessed_at, expires_at, read_at)
       VALUES ${chunk.map(() => '(?, ?, ?, ?, ?, ?, ?, ?, ?)').join()} ${UPDATE}`,
      [...chunk.flat(), Date.now()],
    );
  }
}
