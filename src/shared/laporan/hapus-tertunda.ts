import type { Statements } from '@/platform/database/types';
import { useAuth } from '@/shared/auth/store';
import { getDb } from '@/shared/db/sqlite';
import type { LaporanModul, Sasaran } from '@/shared/schemas/modul';

// A delete is noted before the server is asked. If the app is killed after that, or the phone can't be cleaned up, the note
// is how the rest of the report is found again.

const DIHAPUS = 'dihapus';
const milik = ({ modul, laporanId }: Sasaran) => [useAuth.getState().user?.id ?? '', modul, laporanId];

export async function catatPenghapusan(sasaran: Sasaran): Promise<void> {
  await getDb().run(
    `INSERT OR REPLACE INTO sync_status (user_id, resource_type, resource_id, status, updated_at)
     VALUES (?, ?, ?, '${DIHAPUS}', ?)`,
    [...milik(sasaran), Date.now()],
  );
}

export async function lupakanCatatan(sasaran: Sasaran, db: Statements = getDb()): Promise<void> {
  const sql = 'DELETE FROM sync_status WHERE user_id = ? AND resource_type = ? AND resource_id = ?';
  await db.run(sql, milik(sasaran));
}

/** The reports of the signed-in user whose delete may not have been finished. */
export async function penghapusanTertunda(): Promise<Sasaran[]> {
  const rows = await getDb().all<{ resource_type: LaporanModul; resource_id: string }>(
    `SELECT resource_type, resource_id FROM sync_status WHERE user_id = ? AND status = '${DIHAPUS}'`,
    [useAuth.getState().user?.id ?? ''],
  );
  return rows.map(({ resource_type, resource_id }) => ({ modul: resource_type, laporanId: resource_id }));
}
