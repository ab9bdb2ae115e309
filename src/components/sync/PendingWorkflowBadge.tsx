import { ActivityIndicator } from 'react-native';

import { useStatusTujuan } from '@/shared/sync/hooks-laporan';
import { useWarna } from '@/shared/ui/tema';

import { Pil } from './Pil';

/** A status change of a report that the server doesn't know yet. */
export function PendingWorkflowBadge({ laporanId }: { laporanId: string }) {
  const { biru, aksenTint } = useWarna();
  const tujuan = useStatusTujuan(laporanId);
  if (tujuan === null) return null;
  return (
    <Pil
      awal={<ActivityIndicator size={12} color={biru[700]} />}
      label={tujuan ? `→ ${tujuan}` : 'Menunggu kirim'}
      warna={{ teks: biru[700], latar: aksenTint, garis: biru[200] }}
    />
  );
}
