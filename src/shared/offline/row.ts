import { parseJson } from '@/shared/util/json';

/** A row of the table `offline_downloads`: a pin, or a copy that a screen left behind. */
export interface OfflineDownloadRow {
  id: string;
  user_id: string;
  kind: string;
  resource_id: string;
  /** JSON. */
  data: string;
  /** JSON, only of pins. */
  foto_local_paths: string | null;
  auto_pinned: number;
  /** From when its data is: when the server was asked for it, or accepted this phone's last change of it. */
  pinned_at: number;
  /** When a screen last showed it. The rows of a list keep their order in it; see `noteOrder`. */
  last_accessed_at: number;
  /** Null for a pin that was made by itself and whose work isn't done yet. */
  expires_at: number | null;
  /** When the record was saved with all its photos. Null for a copy that a screen left behind. */
  saved_at: number | null;
  /** JSON: the news of newer versions that has made the copy due. The same news does so only once; see `kabarkan`. */
  heard: string | null;
  /** When the phone heard that the server has more than this copy. Null once the copy was read after that. */
  outdated_at: number | null;
  /**
   * When the server was last asked for the record. Null if it never was, or not since one of the record's photos has arrived from
   * here.
   */
  read_at: number | null;
}

/**
 * SQL for `outdated_at` after the record has been read anew. The time of that read and the present one are bound to it: what
 * was heard since then still counts, unless the clock has been set back.
 */
export const STILL_OUTDATED = 'CASE WHEN outdated_at > ? AND outdated_at <= ? THEN outdated_at END';

/** The states in which a change of the outbox waits for nothing any more, as a list for SQL. */
export const SETTLED = "('sync_scheduled', 'failed_permanent', 'dropped')";

/**
 * SQL condition for copies and pins of a record that has a waiting change. They outlast their age: after days without a signal,
 * nothing else on the phone could show the record with that change.
 */
export const HAS_WAITING_CHANGE = `EXISTS (
  SELECT 1 FROM mutation_queue AS change
  WHERE change.resource_id = offline_downloads.resource_id AND +change.user_id = offline_downloads.user_id
    AND +change.status NOT IN ${SETTLED})`;

/** SQL condition for copies and pins that haven't expired. The present time is bound to it. */
export const IS_KEPT = `(expires_at IS NULL OR expires_at > ? OR ${HAS_WAITING_CHANGE})`;

export interface OfflineDownload {
  id: string;
  userId: string;
  kind: string;
  resourceId: string;
  data: unknown;
  fotoLocalPaths: string[] | null;
  autoPinned: boolean;
  /** Times are epoch milliseconds. */
  pinnedAt: number;
  lastAccessedAt: number;
  expiresAt: number | null;
  /** Null for a copy, and for a pin that lacks a photo. */
  savedAt: number | null;
}

export function readPaths(json: string | null): string[] | null {
  const paths = json === null ? null : parseJson(json);
  return Array.isArray(paths) ? (paths as string[]) : null;
}

export function readDownload(row: OfflineDownloadRow): OfflineDownload {
  return {
    id: row.id,
    userId: row.user_id,
    kind: row.kind,
    resourceId: row.resource_id,
    data: parseJson(row.data) ?? null,
    fotoLocalPaths: readPaths(row.foto_local_paths),
    autoPinned: row.auto_pinned === 1,
    pinnedAt: row.pinned_at,
    lastAccessedAt: row.last_accessed_at,
    expiresAt: row.expires_at,
    savedAt: row.saved_at,
  };
}
