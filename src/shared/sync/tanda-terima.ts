import type { Statements } from '@/platform/database/types';
import { getDb, initDatabase } from '@/shared/db/sqlite';
import { DAY_MS } from '@/shared/util/durasi';

const DISIMPAN_MS = 30 * DAY_MS;

/**
 * The proof that a new record went into the outbox. Drafts lie outside the database and accepted changes leave the outbox
 * soon, so nothing else keeps a draft that survived a crash from being sent a second time.
 */
export interface TandaTerima {
  laporanId: string;
  /** The draft that the form was saved as, if any. */
  draftId: string | null;
}

export class SudahTerkirimError extends Error {
  override readonly name = 'SudahTerkirimError';

  constructor(readonly laporanId: string) {
    super('Laporan ini sudah pernah dikirim. Lihat di daftar laporan.');
  }
}

/**
 * Writes a receipt in the transaction of the create. When the record has one already it throws, and the create is
 * rolled back.
 */
export async function sisipkanTandaTerima(tx: Statements, { laporanId, draftId }: TandaTerima): Promise<void> {
  const { changes } = await tx.run(
    'INSERT INTO laporan_terkirim (laporan_id, draft_id, created_at) VALUES (?, ?, ?) ON CONFLICT DO NOTHING',
    [laporanId, draftId, Date.now()],
  );
  if (changes === 0) throw new SudahTerkirimError(laporanId);
}

/** Whether a record that was made on this phone was thrown away before the server had it: its receipt went with it. */
export async function sudahDibuang(tx: Statements, laporanId: string): Promise<boolean> {
  return (await tx.first('SELECT 1 FROM laporan_terkirim WHERE laporan_id = ?', [laporanId])) === null;
}

/** Removes a record's receipt, so that it can be made once more. */
export async function buangTandaTerima(tx: Statements, laporanId: string): Promise<void> {
  await tx.run('DELETE FROM laporan_terkirim WHERE laporan_id = ?', [laporanId]);
}

async function yangTerkirim(kolom: 'draft_id' | 'laporan_id', ids: readonly string[]): Promise<Set<string>> {
  if (ids.length === 0) return new Set();
  await initDatabase();
  const rows = await getDb().all<{ id: string }>(
    `SELECT ${kolom} AS id FROM laporan_terkirim WHERE ${kolom} IN (SELECT value FROM json_each(?))`,
    [JSON.stringify(ids)],
  );
  return new Set(rows.map(({ id }) => id));
}

/** Returns the ids of those drafts that were sent. Rejects when the database can't be read. */
export const drafTerkirim = (draftIds: readonly string[]) => yangTerkirim('draft_id', draftIds);

/** The same for new records, by whatever draft they were sent. */
export const laporanTerkirim = (laporanIds: readonly string[]) => yangTerkirim('laporan_id', laporanIds);

/** Notes that a draft is really gone from its store. Only then may its receipt expire. */
export async function drafSudahDibuang(draftId: string): Promise<void> {
  await initDatabase();
  await getDb().run('UPDATE laporan_terkirim SET draft_id = NULL WHERE draft_id = ?', [draftId]);
}

/** Removes the old receipts that guard no draft any more. Returns how many. */
export async function purgeTandaTerima(now = Date.now()): Promise<number> {
  const sql = 'DELETE FROM laporan_terkirim WHERE draft_id IS NULL AND created_at < ?';
  return (await getDb().run(sql, [now - DISIMPAN_MS])).changes;
}
