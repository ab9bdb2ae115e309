import { TAKEN_OUT } from '@/shared/db/skema';
import { GIVEN_UP_IDS, REFUSED_RECORD_IDS } from '@/shared/mutation-queue/queue/rekaman';
import { OFFLINE_RETENTION_MS } from '@/shared/offline/write-cache';

import type { LaporanType } from '../jenis';

export type FotoUploadStatus =
  | 'pending'
  | 'in_progress'
  /** On the server. The phone keeps its copy until `retain_until`. */
  | 'success'
  /** Given up. The copy waits for somebody to try again. */
  | 'failed';

/** Goes to the server by itself. */
export const FOTO_ON_ITS_WAY: readonly FotoUploadStatus[] = ['pending', 'in_progress'];
/** Exists only on this phone. */
export const FOTO_UNDELIVERED: readonly FotoUploadStatus[] = [...FOTO_ON_ITS_WAY, 'failed'];

/** A photo that the server is to get. All times are epoch milliseconds. */
export interface FotoUploadQueueRow {
  id: string;
  /** The queue's own copy of the photo. */
  local_path: string;
  resource: LaporanType;
  /** The report's id. */
  resource_client_id: string;
  foto_group: string | null;
  photo_index: number | null;
  latitude: number | null;
  longitude: number | null;
  captured_at: number;
  size_bytes: number | null;
  status: FotoUploadStatus;
  server_url: string | null;
  /** The number of passing failures, which decides how long the photo waits. */
  attempts: number;
  last_error: string | null;
  /** Only this user sends it. Null when nobody was signed in. */
  owner_user_id: string | null;
  created_at: number;
  sub_path: string | null;
  /** "v2": it goes to the server with its hash. Null: to the address of its report. */
  endpoint: string | null;
  foto_hash: string | null;
  /** The point of a measurement. */
  phasa: string | null;
  /** "sebelum" or "sesudah", of a measurement. */
  when_slot: string | null;
  /** The part of the report that it belongs to, by the id from this phone. */
  parent_child_temp_id: string | null;
  /** The same part by the server's id, once that is known. */
  parent_child_id: string | null;
  /** Null when it may go at once. */
  next_retry_at: number | null;
  failed_at: number | null;
  retain_until: number | null;
  /** The outbox row of the edit that brings this photo, until the server has accepted it. */
  added_by_mutation: string | null;
  /** The outbox row of an edit that takes this photo out of its report. */
  removed_by_mutation: string | null;
  /** The outbox row of an edit that this photo has to follow: sent earlier, that edit's lists would wipe it. */
  follows_mutation: string | null;
  /** JSON: the addresses that its list had when it was added. Null where its index alone says which photo it replaces. */
  known_urls: string | null;
  /** JSON: the photos whose place it takes, as `photoIdentity` names them. Null where `known_urls` is. */
  replaces: string | null;
  /** Set once its list was read again after its delivery, which happens only once. */
  seen_in_place: typeof DI_TEMPATNYA | typeof DI_TEMPAT_LAIN | null;
  /**
   * When it was last sent, as long as the server may have it without this phone knowing. 0 after a refusal, if an earlier try may have
   * arrived.
   */
  sent_at: number | null;
}

export const DI_TEMPATNYA = 1;
/** The photo's list shows it under another index, as behind a gap. The server goes by its own one, which only this phone knows. */
export const DI_TEMPAT_LAIN = 2;

/** SQL for when a delivered photo has arrived. Its copy is kept for a fixed time from then on. */
export const DELIVERED_AT = `(retain_until - ${OFFLINE_RETENTION_MS})`;

/**
 * No edit has a say over the photo any more. Only then may it be sent. An edit of another user of this phone never has one: it goes
 * only while he is signed in, which may be next week, and the photo only while its own author is.
 */
export const freeOfEdits = (tabel: string) => `(${tabel}.added_by_mutation IS NULL AND NOT EXISTS (
  SELECT 1 FROM mutation_queue AS edit
  WHERE edit.id IN (${tabel}.removed_by_mutation, ${tabel}.follows_mutation)
    AND (${tabel}.owner_user_id IS NULL OR ${tabel}.owner_user_id = edit.user_id)))`;

/**
 * SQL condition for a waiting photo whose report or edit was given up. It goes only after a retry of that change. It is never
 * NULL, as a comparison with a missing edit would be, so that `NOT` works.
 */
export const HELD_BY_REFUSAL = `((status = 'pending' AND (resource_client_id IN ${REFUSED_RECORD_IDS}
  OR added_by_mutation IN ${GIVEN_UP_IDS} OR removed_by_mutation IN ${GIVEN_UP_IDS}
  OR follows_mutation IN ${GIVEN_UP_IDS})) IS TRUE)`;

/** The longest pause between two tries of a photo. */
export const JEDA_TERPANJANG_MS = 300_000;

/** How long a photo waits at least before it looks at its report again, and how long after the report's own retry time. */
export const JEDA_INDUK_MS = 2000;
export const SETELAH_INDUK_MS = 500;

/** How the last error of a photo begins whose private copy was gone. */
export const COPY_MISSING = 'File lokal hilang';

/** Whether somebody else has replaced a photo or taken it out. */
export const isTakenOut = ({ last_error }: Pick<FotoUploadQueueRow, 'last_error'>): boolean =>
  !!last_error?.startsWith(TAKEN_OUT);

/** SQL condition for such a photo. Screens don't show it, and only its own retry brings it back. */
export const IS_TAKEN_OUT = `(COALESCE(last_error, '') LIKE '${TAKEN_OUT}%')`;

/** The last error of a photo whose report is known to exist neither on the server nor in the outbox. */
export const REPORT_DELETED = 'Laporannya sudah dihapus';

/** How the last error of a photo begins whose report the server doesn't know. The number of its refusals follows. */
export const REPORT_UNKNOWN = 'Laporan belum ada di server (percobaan ';

/** SQL assignments for a row that starts afresh. An earlier try may still have arrived. */
export const START_AFRESH = `status = 'pending', attempts = 0, last_error = NULL, next_retry_at = NULL,
  sent_at = IIF(status = 'pending', sent_at, MIN(sent_at, 0))`;

/** SQL condition for the rows that a user sends. The user's id is bound to it. */
export const sentByUser = (tabel: string) => `(${tabel}.owner_user_id IS NULL OR ${tabel}.owner_user_id = ?)`;

/**
 * SQL for a photo's slot on the server, where a later photo replaces it. A measurement can be written as "phasa" with its
 * point and time in other columns, or as "r_sesudah"; both give the same slot.
 */
export const slot = (tabel: string) =>
  `(${tabel}.resource_client_id, ${tabel}.resource, ${tabel}.photo_index, ${tabel}.sub_path,
    REPLACE(${tabel}.foto_group, 'phasa', '') || COALESCE(${tabel}.phasa, '') || COALESCE('_' || ${tabel}.when_slot, ''),
    COALESCE(${tabel}.parent_child_id, ${tabel}.parent_child_temp_id))`;

/** SQL condition for the photos whose place `foto` takes in their list. */
export const REPLACED = `(lama.foto_hash IN (SELECT value FROM json_each(foto.replaces)) AND lama.foto_group IS foto.foto_group
  AND COALESCE(lama.parent_child_id, lama.parent_child_temp_id) IS COALESCE(foto.parent_child_id, foto.parent_child_temp_id))`;
