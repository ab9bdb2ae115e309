import type { SqlValue } from '@/platform/database/types';
import { inChunks, placeholders, sqlList } from '@/shared/db/sql';
import { getDb } from '@/shared/db/sqlite';
import { log } from '@/shared/monitoring/log';
import { DAY_MS } from '@/shared/util/durasi';

import { putuskanKonflik } from '../jalur';
import { JENJANG_KONFLIK_MS } from '../jenjang';
import { GIVEN_UP, TEMPO_ULANG, type MutationQueueRow } from '../row';
import { evictCacheForFailedCreate } from './kiriman';

/** What officers did on site can't be done again: until they remove it, it stays. */
const GAGAL_DISIMPAN_SELAMANYA = ['inspeksi_rutin.mulai', 'inspeksi_rutin.hasil', 'inspeksi_gardu.simpan'];
const GAGAL_DISIMPAN_MS = 7 * DAY_MS;
const KONFLIK_DISIMPAN_MS = 30 * DAY_MS;
const DITERIMA_DISIMPAN_MS = 300_000;

type BarisKonflik = Pick<MutationQueueRow, 'id' | 'next_retry_at' | 'conflict_attempts'>;

/** The statement ends with a condition, and gets the ids as a further one. Returns how many rows it changed. */
async function ubahKonflik(sql: string, nilai: readonly SqlValue[], rows: readonly BarisKonflik[]): Promise<number> {
  let jumlah = 0;
  for (const bagian of inChunks(rows)) {
    const ids = bagian.map(({ id }) => id);
    const { changes } = await getDb().run(`${sql} AND id IN (${placeholders(ids)})`, [...nilai, ...ids]);
    jumlah += changes;
  }
  return jumlah;
}

const COBA_LAGI = "UPDATE mutation_queue SET status = 'pending', updated_at = ? WHERE status = 'conflict'";
const JADWALKAN = `
  UPDATE mutation_queue SET next_retry_at = ?, conflict_attempts = ?, updated_at = ?
  WHERE status = 'conflict' AND next_retry_at IS NULL`;
const MENYERAH = `
  UPDATE mutation_queue
  SET status = 'failed_permanent', updated_at = ?,
      last_error = 'Konflik dengan server tidak selesai otomatis: ' || COALESCE(last_error, 'konflik')
  WHERE status = 'conflict'`;

/** Moves all rows on that the server answered with a conflict. */
export async function aturSiklusKonflik(now = Date.now()) {
  const rows = await getDb().all<BarisKonflik>(
    `SELECT id, conflict_attempts, ${TEMPO_ULANG} FROM mutation_queue WHERE status = 'conflict'`,
    [now],
  );
  const yang = (putusan: ReturnType<typeof putuskanKonflik>) =>
    rows.filter((row) => putuskanKonflik(row, now) === putusan);

  const dicobaUlang = await ubahKonflik(COBA_LAGI, [now], yang('pending'));
  let dijadwalkan = 0;
  for (const [kali, jeda] of JENJANG_KONFLIK_MS.entries()) {
    const giliran = yang('jadwalkan').filter((row) => row.conflict_attempts === kali);
    dijadwalkan += await ubahKonflik(JADWALKAN, [now + jeda, kali + 1, now], giliran);
  }
  const habis = yang('failed_permanent');
  const menyerah = await ubahKonflik(MENYERAH, [now], habis);
  for (const { id } of habis) void evictCacheForFailedCreate(id);

  const hasil = { dicobaUlang, menyerah, dijadwalkan };
  if (dicobaUlang + menyerah + dijadwalkan > 0) log.info('mutation queue: siklus konflik', hasil);
  return hasil;
}

/**
 * Rows whose delivery ended without a result, for instance with the process, wait again. Without an age, all that are on
 * their way. The server may have applied them. One that began later than now began before the clock was set back.
 */
export async function rescueStuck(olderThanMs?: number): Promise<number> {
  const now = Date.now();
  const { changes: count } = await getDb().run(
    `UPDATE mutation_queue SET status = 'pending', error_category = 'transient', updated_at = ?
     WHERE status = 'in_flight' AND (? OR updated_at NOT BETWEEN ? AND ?)`,
    [now, Number(olderThanMs === undefined), now - (olderThanMs ?? 0), now],
  );
  if (count > 0) log.info('mutation queue: rescued stuck in_flight', { count });
  return count;
}

/** Deletes finished rows. Returns how many. */
export async function purgeTerminal(olderThanMs = GAGAL_DISIMPAN_MS): Promise<number> {
  const now = Date.now();
  const gagal = await getDb().run(
    `DELETE FROM mutation_queue
     WHERE status IN ${sqlList(GIVEN_UP)}
       AND updated_at < CASE WHEN error_category = 'conflict' THEN ? ELSE ? END
       AND NOT (status = 'failed_permanent' AND type IN (${placeholders(GAGAL_DISIMPAN_SELAMANYA)}))`,
    [now - Math.max(olderThanMs, KONFLIK_DISIMPAN_MS), now - olderThanMs, ...GAGAL_DISIMPAN_SELAMANYA],
  );
  const diterima = await getDb().run("DELETE FROM mutation_queue WHERE status = 'sync_scheduled' AND updated_at < ?", [
    now - DITERIMA_DISIMPAN_MS,
  ]);
  return gagal.changes + diterima.changes;
}
