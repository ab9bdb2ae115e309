import CircleAlert from 'lucide-react-native/icons/circle-alert';
import CloudUpload from 'lucide-react-native/icons/cloud-upload';

import { hasAnyPending, type LaporanSyncStatus } from '@/shared/sync/hooks-laporan';
import { useWarna } from '@/shared/ui/tema';

import { Pil } from './Pil';

/** Shows in a list how many items of a report are still on the phone. If some have failed, it counts only those. */
export function LaporanSyncBadge({ status }: { status: LaporanSyncStatus | null | undefined }) {
  const { merah, biru } = useWarna();
  if (!status || !hasAnyPending(status)) return null;
  const gagal = status.failedFoto + status.failedWorkflow;
  const menunggu = status.pendingFoto + status.inProgressFoto + status.pendingWorkflow;

  const skala = gagal > 0 ? merah : biru;
  return (
    <Pil
      Icon={gagal > 0 ? CircleAlert : CloudUpload}
      label={`${gagal || menunggu}`}
      tebal
      warna={{ teks: skala[700], latar: skala[100], garis: skala[300] }}
      aria-label={gagal > 0 ? `${gagal} gagal dikirim` : `${menunggu} menunggu dikirim`}
    />
  );
}
