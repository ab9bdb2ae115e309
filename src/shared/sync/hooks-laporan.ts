import { useAuth } from '@/shared/auth/store';
import { countFotosByLaporan } from '@/shared/foto-queue/queue/hitung';
import { countStatusMoves, getStatusMoveTarget } from '@/shared/mutation-queue/queue/hitung';
import { useRecordChanges } from '@/shared/mutation-queue/use-record-changes';
import { reuseEntries, sameMap, usePolledValue } from '@/shared/network/polled-value';

/** The counts of a report's photos and status changes that the user sends and the server doesn't have yet. */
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

const idPengguna = () => useAuth.getState().user?.id ?? '';

async function bacaStatus(laporanIds?: readonly string[]): Promise<ReadonlyMap<string, LaporanSyncStatus>> {
  const [foto, ubahStatus] = await Promise.all([
    countFotosByLaporan(idPengguna(), laporanIds),
    countStatusMoves(idPengguna(), laporanIds).catch(() => []),
  ]);
  const peta = new Map<string, LaporanSyncStatus>();
  for (const { laporanId, ...jumlah } of [...foto, ...ubahStatus]) {
    peta.set(laporanId, { ...KOSONG, ...peta.get(laporanId), ...jumlah });
  }
  return peta;
}

/**
 * By report id, for the given reports that have a row in a queue. A long list gives no ids and gets every report that has
 * something undelivered, which are far fewer. An entry keeps its identity until its own counts change.
 */
export function useLaporanSyncStatusBatch(
  laporanIds?: readonly string[],
  intervalMs = 1500,
): ReadonlyMap<string, LaporanSyncStatus> {
  return usePolledValue(
    {
      key: laporanIds?.length === 0 ? '' : 'daftar',
      initial: TANPA_LAPORAN,
      read: async (current) => reuseEntries(current, await bacaStatus(laporanIds)),
      equal: sameMap,
    },
    intervalMs,
    { maxIntervalMs: Math.max(8 * intervalMs, 12_000) },
  );
}

export function hasAnyPending(status: LaporanSyncStatus | null | undefined): boolean {
  return !!status && Object.values(status).some((jumlah: number) => jumlah > 0);
}

/** Where the user's newest waiting status change of a report leads. Null without one, empty when it doesn't say. */
export function useStatusTujuan(laporanId: string): string | null {
  const perubahan = useRecordChanges(laporanId);
  return usePolledValue<string | null>(
    { key: laporanId, initial: null, read: () => getStatusMoveTarget(idPengguna(), laporanId), equal: Object.is },
    1000,
    { maxIntervalMs: 8000, resetKey: `${laporanId} ${perubahan}` },
  );
}
