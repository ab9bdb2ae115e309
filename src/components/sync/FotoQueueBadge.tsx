import CloudUpload from 'lucide-react-native/icons/cloud-upload';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { StyleSheet } from 'react-native';

import { normalizeError } from '@/shared/api/client';
import { useFotoQueueStats } from '@/shared/foto-queue/hooks';
import { retryAllFailed } from '@/shared/foto-queue/queue/ulang';
import { kickWorker } from '@/shared/foto-queue/worker/worker';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';

import { Pil } from './Pil';

async function cobaLagi(laporanId: string): Promise<void> {
  try {
    const jumlah = await retryAllFailed(laporanId);
    kickWorker();
    showDialog('Retry', `${jumlah} foto akan di-upload ulang di background.`);
  } catch (failure) {
    showDialog('Gagal retry', normalizeError(failure).message);
  }
}

/** A report's photos that are still on the phone. Once some have failed, a tap sends them again. */
export function FotoQueueBadge({ laporanId }: { laporanId: string }) {
  const { merah, biru, aksenTint } = useWarna();
  const { pending, inProgress, failed } = useFotoQueueStats(laporanId);
  const menunggu = pending + inProgress;

  if (failed > 0) {
    return (
      <Sentuh
        aria-label={`${failed} foto gagal, kirim ulang`}
        onPress={() => void cobaLagi(laporanId)}
        style={gaya.tombol}
      >
        <Pil
          Icon={TriangleAlert}
          label={`${failed} gagal`}
          tebal
          ujung={<RefreshCw size={13} color={merah[700]} />}
          warna={{ teks: merah[700], latar: merah[50], garis: merah[200] }}
        />
      </Sentuh>
    );
  }
  if (menunggu === 0) return null;
  return (
    <Pil
      Icon={CloudUpload}
      label={`${menunggu} upload…`}
      warna={{ teks: biru[700], latar: aksenTint, garis: biru[200] }}
    />
  );
}

const gaya = StyleSheet.create({
  // The button is taller than the mark without making its row taller. A browser has no `hitSlop` for that.
  tombol: { marginVertical: -12, justifyContent: 'center' },
});
