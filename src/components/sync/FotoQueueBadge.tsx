import CloudOff from 'lucide-react-native/icons/cloud-off';
import CloudUpload from 'lucide-react-native/icons/cloud-upload';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { StyleSheet } from 'react-native';

import { useFotoQueueStats, useFotoRekan } from '@/shared/foto-queue/hooks';
import { retryAllFailed } from '@/shared/foto-queue/queue/ulang';
import { kickWorker } from '@/shared/foto-queue/worker/worker';
import { cobaLagi } from '@/shared/ui/coba-lagi';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { kabarkanGagal } from '@/shared/ui/jalankan-aksi';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';

import { Pil } from './Pil';

async function kirimUlang(laporanId: string): Promise<void> {
  try {
    const jumlah = await retryAllFailed(laporanId);
    kickWorker();
    showDialog('Retry', `${jumlah} foto akan di-upload ulang di background.`);
  } catch (failure) {
    kabarkanGagal('Gagal retry', failure);
  }
}

/**
 * A report's photos that are still on the phone. Once some of the user's own have failed, a tap sends them again. Those of a colleague
 * wait for him: whoever approves the report here must not take them for delivered.
 */
export function FotoQueueBadge({ laporanId }: { laporanId: string }) {
  const { merah, biru, kuning, aksenTint } = useWarna();
  const { pending, inProgress, failed } = useFotoQueueStats(laporanId);
  const menunggu = pending + inProgress;
  const milikRekan = useFotoRekan(laporanId);

  if (failed > 0) {
    return (
      <Sentuh
        aria-label={`${failed} foto gagal, kirim ulang`}
        onPress={() => cobaLagi(() => kirimUlang(laporanId))}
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
  if (menunggu === 0) {
    if (milikRekan === 0) return null;
    const warna = { teks: kuning[700], latar: kuning[50], garis: kuning[200] };
    return <Pil Icon={CloudOff} label={`${milikRekan} belum terkirim`} warna={warna} />;
  }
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
