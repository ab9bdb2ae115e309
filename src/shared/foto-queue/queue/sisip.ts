import { crypto } from '@/platform/crypto';
import type { Statements } from '@/platform/database/types';
import { useAuth } from '@/shared/auth/store';
import { insertRow } from '@/shared/db/sql';
import { getDb, initDatabase } from '@/shared/db/sqlite';
import { log } from '@/shared/monitoring/log';
import { toHex } from '@/shared/util/hex';
import { isPlainObject } from '@/shared/util/json';

import { validateFotoEnqueue, type FotoEnqueueInput } from '../validasi';
import { serverIdOfChild } from './anak';
import {
  freeOfEdits,
  COPY_MISSING,
  IS_TAKEN_OUT,
  sentByUser,
  START_AFRESH,
  slot,
  type FotoUploadQueueRow,
} from './baris';
import { removeCopies, copyFoto, copySize } from './salinan';

type BarisBaru = Omit<
  FotoUploadQueueRow,
  | 'server_url'
  | 'last_error'
  | 'failed_at'
  | 'retain_until'
  | 'removed_by_mutation'
  | 'follows_mutation'
  | 'seen_in_place'
  | 'sent_at'
>;

/** A photo that is checked and copied, and whose row still has to be stored. */
export interface PreparedFoto {
  sourceUri: string;
  formUri?: string;
  row: BarisBaru;
  /** The same photo is in the queue already, and `row` has that row's id and copy. */
  sudahAntre: boolean;
  barisSendiri?: boolean;
}

function idBaru(now: number): string {
  return `fq-${now.toString(36)}-${toHex(crypto.randomBytes(8))}`;
}

function barisBaru(input: FotoEnqueueInput, pemilik: string | null): BarisBaru {
  const now = Date.now();
  return {
    id: idBaru(now),
    local_path: '',
    resource: input.laporanType,
    resource_client_id: input.laporanId,
    foto_group: input.group,
    photo_index: input.index,
    latitude: input.latitude ?? null,
    longitude: input.longitude ?? null,
    captured_at: now,
    size_bytes: input.fileSize ?? null,
    status: 'pending',
    attempts: 0,
    owner_user_id: pemilik,
    created_at: now,
    sub_path: input.subPath || null,
    endpoint: input.endpoint || null,
    foto_hash: input.fotoHash || null,
    phasa: input.phasa || null,
    when_slot: input.whenSlot || null,
    parent_child_temp_id: input.parentChildTempId || null,
    parent_child_id: input.parentChildId || null,
    next_retry_at: null,
    added_by_mutation: null,
    known_urls: input.knownUrls ? JSON.stringify(input.knownUrls) : null,
    replaces: input.knownUrls ? JSON.stringify(input.replaces ?? []) : null,
  };
}

const denganIdAnak = (row: BarisBaru): BarisBaru => ({
  ...row,
  parent_child_id: row.parent_child_id ?? serverIdOfChild(row.resource_client_id, row.parent_child_temp_id),
});

/**
 * The row that would bring the same photo to the same place. If another one was queued for that place since, it doesn't
 * count: the photo has to go once more, after that one. Nor does a row that may still fall with an edit, or whose photo somebody
 * has taken out.
 */
async function cariYangSama(db: Statements, baru: BarisBaru) {
  if (!baru.foto_hash) return null;
  const kolom = Object.keys(baru).map((nama) => `? AS ${nama}`);
  const terakhir = await db.first<
    Pick<FotoUploadQueueRow, 'id' | 'local_path' | 'foto_hash' | 'retain_until'> & { bebas: number }
  >(
    `WITH baru AS (SELECT ${kolom.join()})
     SELECT lama.id, lama.local_path, lama.foto_hash, lama.retain_until, ${freeOfEdits('lama')}
       AND NOT ${IS_TAKEN_OUT} AND ${sentByUser('lama')} AS bebas
     FROM foto_upload_queue AS lama, baru
     WHERE lama.resource_client_id = baru.resource_client_id AND ${slot('lama')} IS ${slot('baru')}
     ORDER BY lama.rowid DESC LIMIT 1`,
    [...Object.values(baru), baru.owner_user_id],
  );
  return terakhir?.foto_hash === baru.foto_hash && terakhir.retain_until === null && terakhir.bebas ? terakhir : null;
}

async function pakaiYangSama(tx: Statements, id: string, { local_path, ...row }: BarisBaru): Promise<void> {
  const lama = await tx.first<{ status: string }>(
    'UPDATE foto_upload_queue SET local_path = ? WHERE id = ? RETURNING status',
    [local_path, id],
  );
  if (!lama) throw new Error('Foto yang sama baru saja dibuang dari antrean. Simpan sekali lagi.');
  // A photo that failed because its copy was missing now has a new one. Any other failure waits for a retry by hand.
  await tx.run(
    `UPDATE foto_upload_queue SET ${START_AFRESH} WHERE id = ? AND status = 'failed' AND last_error LIKE ? || '%'`,
    [id, COPY_MISSING],
  );
  log.info('foto enqueue skipped — sudah ada slot identik', {
    id,
    status: lama.status,
    laporanId: row.resource_client_id,
    group: row.foto_group,
    index: row.photo_index,
    hashPrefix: row.foto_hash?.slice(0, 8),
  });
}

const signedInUser = () => useAuth.getState().user?.id ?? null;

/**
 * Checks and copies a photo. If its row isn't stored afterwards, call `discardPreparedFotos`. It belongs to who was
 * signed in when the save began.
 */
export async function prepareFoto(input: FotoEnqueueInput, pemilik = signedInUser()): Promise<PreparedFoto> {
  validateFotoEnqueue(input);
  await initDatabase();
  const { sourceUri, formUri, barisSendiri } = input;
  const row = denganIdAnak(barisBaru(input, pemilik));
  const sama = barisSendiri ? null : await cariYangSama(getDb(), row);
  if (sama && (await copySize(sama.local_path))) {
    return { sourceUri, formUri, row: { ...row, id: sama.id, local_path: sama.local_path }, sudahAntre: true };
  }
  const local_path = await copyFoto(sourceUri, row.id);
  const size_bytes = row.size_bytes ?? (await copySize(local_path));
  return { sourceUri, formUri, row: { ...row, local_path, size_bytes }, sudahAntre: false, barisSendiri };
}

interface Kedatangan {
  /** The outbox row that brings the photo. It goes once the server has accepted that row, and is deleted with it. */
  addedBy?: string;
}

/**
 * Stores the row of a photo within a transaction, together with what belongs to it. Returns its id, or that of the row
 * that holds the same photo already.
 */
export async function insertFoto(tx: Statements, siap: PreparedFoto, { addedBy }: Kedatangan = {}): Promise<string> {
  const row = { ...denganIdAnak(siap.row), added_by_mutation: addedBy ?? null };
  let id = siap.sudahAntre ? row.id : undefined;
  if (!siap.sudahAntre && !siap.barisSendiri) id = (await cariYangSama(tx, row))?.id;
  if (id !== undefined) {
    await pakaiYangSama(tx, id, row);
    return id;
  }
  await insertRow(tx, 'foto_upload_queue', row);
  log.info('foto enqueued', {
    id: row.id,
    laporanId: row.resource_client_id,
    group: row.foto_group,
    index: row.photo_index,
  });
  return row.id;
}

/** Removes the copies of photos that didn't get into the queue. Never fails. */
export function discardPreparedFotos(semua: readonly PreparedFoto[]): Promise<void> {
  return removeCopies(semua.flatMap(({ row, sudahAntre }) => (sudahAntre ? [] : [row.local_path])));
}

/** Points a record's photo addresses at the queue's copies, because the form's files may be gone before there is a signal. */
export function withQueuedFotos<Rekaman>(rekaman: Rekaman, fotos: readonly PreparedFoto[]): Rekaman {
  const salinan = new Map(
    fotos.flatMap(({ sourceUri, formUri = sourceUri, row }) =>
      [sourceUri, formUri].map((uri) => [uri, row.local_path]),
    ),
  );
  return withAddresses(rekaman, salinan);
}

/** Replaces addresses wherever they stand in a record. */
export function withAddresses<Rekaman>(rekaman: Rekaman, baru: ReadonlyMap<string, string>): Rekaman {
  const alamat = (teks: string) => baru.get(teks) ?? teks;
  function ganti(_: string, nilai: unknown): unknown {
    if (typeof nilai === 'string') return alamat(nilai);
    // A record may also keep something by the address of each photo, such as its hash.
    if (isPlainObject(nilai))
      return Object.fromEntries(Object.entries(nilai).map(([kunci, isi]) => [alamat(kunci), isi]));
    return nilai;
  }
  return JSON.parse(JSON.stringify(rekaman ?? null), ganti) as Rekaman;
}
