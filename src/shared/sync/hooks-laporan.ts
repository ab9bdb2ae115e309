import { getDb } from '@/shared/db/sqlite';
import { samaPeta, useBacaBerkala } from '@/shared/network/baca-berkala';
import { parseJson } from '@/shared/util/json';
import { samaDangkal } from '@/shared/util/pembanding';

/** What of a report is still on the phone. */
export interface LaporanSyncStatus {
  pendingFoto: number;
  inProgressFoto: number;
  failedFoto: number;
  pendingWorkflow: number;
  failedWorkflow: number;
}

const KOSONG: LaporanSyncStatus = {
  pendingFoto: 0,
  inProgressFoto: 0,
  failedFoto: 0,
  pendingWorkflow: 0,
  failedWorkflow: 0,
};
const TANPA_LAPORAN: ReadonlyMap<string, LaporanSyncStatus> = new Map();

type Hitungan = Partial<LaporanSyncStatus> & { laporanId: string };

const HITUNG_FOTO = `
  SELECT resource_client_id AS laporanId,
         COUNT(*) FILTER (WHERE status = 'pending') AS pendingFoto,
         COUNT(*) FILTER (WHERE status = 'in_progress') AS inProgressFoto,
         COUNT(*) FILTER (WHERE status = 'failed') AS failedFoto
  FROM foto_upload_queue WHERE resource_client_id IN (SELECT value FROM json_each(?)) GROUP BY resource_client_id`;

const UBAH_STATUS = "type GLOB '*.workflow_transition'";

const HITUNG_UBAH_STATUS = `
  SELECT resource_id AS laporanId,
         COUNT(*) FILTER (WHERE status IN ('pending', 'in_flight')) AS pendingWorkflow,
         COUNT(*) FILTER (WHERE status IN ('failed_permanent', 'dropped')) AS failedWorkflow
  FROM mutation_queue WHERE resource_id IN (SELECT value FROM json_each(?)) AND ${UBAH_STATUS} GROUP BY resource_id`;

async function bacaStatus(laporanIds: readonly string[]): Promise<ReadonlyMap<string, LaporanSyncStatus>> {
  const ids = [JSON.stringify(laporanIds)];
  const [foto, ubahStatus] = await Promise.all([
    getDb().all<Hitungan>(HITUNG_FOTO, ids),
    getDb()
      .all<Hitungan>(HITUNG_UBAH_STATUS, ids)
      .catch(() => []),
  ]);
  const peta = new Map<string, LaporanSyncStatus>();
  for (const { laporanId, ...jumlah } of [...foto, ...ubahStatus]) {
    peta.set(laporanId, { ...KOSONG, ...peta.get(laporanId), ...jumlah });
  }
  return peta;
}

/** By report id; only reports that have something in a queue, be it delivered. */
export function useLaporanSyncStatusBatch(
  laporanIds: readonly string[],
  intervalMs = 1500,
): ReadonlyMap<string, LaporanSyncStatus> {
  return useBacaBerkala(
    {
      tentang: laporanIds.length > 0 ? 'daftar' : '',
      awal: TANPA_LAPORAN,
      baca: () => bacaStatus(laporanIds),
      sama: (a, b) => samaPeta(a, b, samaDangkal),
    },
    intervalMs,
    { maxIntervalMs: Math.max(8 * intervalMs, 12_000) },
  );
}

export function hasAnyPending(status: LaporanSyncStatus | null | undefined): boolean {
  return !!status && Object.values(status).some((jumlah: number) => jumlah > 0);
}

async function bacaStatusTujuan(laporanId: string): Promise<string | null> {
  const row = await getDb().first<{ snapshot: string | null }>(
    `SELECT optimistic_snapshot AS snapshot FROM mutation_queue
     WHERE resource_id = ? AND ${UBAH_STATUS} AND status IN ('pending', 'in_flight')
     ORDER BY created_at DESC, id DESC LIMIT 1`,
    [laporanId],
  );
  if (!row) return null;
  const snapshot = parseJson(row.snapshot ?? '') as { status?: unknown } | null | undefined;
  return typeof snapshot?.status === 'string' ? snapshot.status : '';
}

/** Where the newest waiting status change of a report leads. Null without one, empty when it doesn't say. */
export function useStatusTujuan(laporanId: string): string | null {
  return useBacaBerkala<string | null>(
    { tentang: laporanId, awal: null, baca: () => bacaStatusTujuan(laporanId), sama: Object.is },
    1000,
    { maxIntervalMs: 8000, resetKey: laporanId },
  );
}
