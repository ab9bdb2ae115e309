import type { Statements } from '@/platform/database/types';

import { IN_JSON_LIST } from './sql';

/** The texts that are stored under these keys. A key that was never written is left out. */
export async function bacaSimpananTeks(db: Statements, kunci: readonly string[]): Promise<Map<string, string>> {
  const rows = await db.all<{ kunci: string; isi: string }>(
    `SELECT kunci, isi FROM simpanan_teks WHERE kunci ${IN_JSON_LIST}`,
    [JSON.stringify(kunci)],
  );
  return new Map(rows.map((row) => [row.kunci, row.isi]));
}

export async function tulisSimpananTeks(tx: Statements, kunci: string, isi: string): Promise<void> {
  await tx.run('INSERT OR REPLACE INTO simpanan_teks (kunci, isi) VALUES (?, ?)', [kunci, isi]);
}
