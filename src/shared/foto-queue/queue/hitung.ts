import { getDb } from '@/shared/db/sqlite';
import type { LaporanType } from '@/shared/foto-queue/jenis';

import { milikPengguna, type FotoUploadStatus } from './baris';

export interface FotoQueueStats {
  pending: number;
  inProgress: number;
  failed: number;
  success: number;
}

/** Of one report, or of all. */
export async function getQueueStats(laporanId?: string): Promise<FotoQueueStats> {
  const rows = await getDb().all<{ status: FotoUploadStatus; jumlah: number }>(
    `SELECT status, COUNT(*) AS jumlah FROM foto_upload_queue
     WHERE resource_client_id = COALESCE(?, resource_client_id) GROUP BY status`,
    [laporanId ?? null],
  );
  const jumlah = (status: FotoUploadStatus) => rows.find((row) => row.status === status)?.jumlah ?? 0;
  return {
    pending: jumlah('pending'),
    inProgress: jumlah('in_progress'),
    failed: jumlah('failed'),
    success: jumlah('success'),
  };
}

/** In any status. */
export async function idAntreanFotoLaporan(laporanType: LaporanType, laporanId: string): Promise<string[]> {
  const rows = await getDb().all<{ id: string }>(
    'SELECT id FROM foto_upload_queue WHERE resource = ? AND resource_client_id = ?',
    [laporanType, laporanId],
  );
  return rows.map(({ id }) => id);
}

export async function hitungFotoMasihDikirim(
  laporanType: LaporanType,
  laporanId: string,
  userId: string | null | undefined,
): Promise<number> {
  const row = await getDb().first<{ jumlah: number }>(
    `SELECT COUNT(*) AS jumlah FROM foto_upload_queue AS foto
     WHERE resource = ? AND resource_client_id = ? AND status IN ('pending', 'in_progress') AND ${milikPengguna('foto')}`,
    [laporanType, laporanId, userId ?? null],
  );
  return row?.jumlah ?? 0;
}

/** A photo as the phone can show it before the server does. */
export interface PendingFoto {
  group: string;
  index: number;
  subPath: string;
  localPath: string;
}

/** Of two photos for one place, the newer comes last. */
export function getPendingFotoForLaporan(
  laporanType: LaporanType,
  laporanId: string,
  { includeRetained = false } = {},
): Promise<PendingFoto[]> {
  return getDb().all<PendingFoto>(
    `SELECT foto_group AS "group", photo_index AS "index", COALESCE(sub_path, '') AS subPath, local_path AS localPath
     FROM foto_upload_queue
     WHERE resource = ? AND resource_client_id = ? AND local_path <> ''
       AND (status <> 'success' OR (? AND retain_until > ?))
     ORDER BY foto_group, photo_index, rowid`,
    [laporanType, laporanId, Number(includeRetained), Date.now()],
  );
}
