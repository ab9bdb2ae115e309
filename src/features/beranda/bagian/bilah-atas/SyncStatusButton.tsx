import CloudAlert from 'lucide-react-native/icons/cloud-alert';
import CloudCheck from 'lucide-react-native/icons/cloud-check';
import CloudOff from 'lucide-react-native/icons/cloud-off';
import CloudUpload from 'lucide-react-native/icons/cloud-upload';
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import Animated from 'react-native-reanimated';

import { useDiscardMark, type SyncPendingCount } from '@/shared/sync/pending-count';
import { Hitungan } from '@/shared/ui/Hitungan';
import { teksBerwarnaTema } from '@/shared/ui/kontras';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';

import { jumlahGagal, tentukanMood, type MoodSinkron, type TampilanSinkron } from '../../aturan';
import { WARNA_SINKRON } from '../../warna';
import { useGerakSinkron } from './use-gerak-sinkron';

const RUPA = {
  idle: { label: 'Semua tersinkron', Icon: CloudUpload },
  selesai: { label: 'Sinkronisasi selesai', Icon: CloudCheck },
  menunggu: { label: 'Menunggu giliran kirim', Icon: CloudUpload },
  mengirim: { label: 'Sedang mengirim', Icon: CloudUpload },
  offline: { label: 'Menunggu sinyal', Icon: CloudOff },
  gagal: { label: 'Ada yang gagal terkirim', Icon: CloudAlert },
};

const LAMA_SELESAI_MS = 2500;

interface SyncStatusButtonProps {
  counts: SyncPendingCount;
  online: boolean;
  onPress: () => void;
  size?: number;
}

/** Shows whether the user's reports and photos are sent, waiting, being sent or have failed. */
export function SyncStatusButton({ counts, online, onPress, size = 40 }: SyncStatusButtonProps) {
  const tampilan = useTampilan(tentukanMood(counts, online));
  const gerak = useGerakSinkron(tampilan, jumlahGagal(counts));
  const { label, Icon } = RUPA[tampilan];
  const { fg, bg } = WARNA_SINKRON[tampilan];
  const color = useWarna().gelap ? teksBerwarnaTema(fg, true) : fg;
  const jumlah = tampilan === 'gagal' ? jumlahGagal(counts) : counts.total;
  const bulat = { width: size, height: size, borderRadius: size / 2 };
  return (
    <Animated.View style={gerak.getar}>
      <Animated.View style={[gaya.lapisan, bulat, { backgroundColor: color }, gerak.halo]} />
      <Sentuh
        aria-label={jumlah > 0 ? `${label}: ${jumlah} item` : label}
        onPress={onPress}
        style={[gaya.tombol, bulat, { backgroundColor: bg }]}
      >
        <Animated.View
          style={[
            gaya.lapisan,
            gaya.cincin,
            bulat,
            { borderLeftColor: color, borderRightColor: color, borderBottomColor: color },
            gerak.cincin,
          ]}
        />
        <Animated.View style={gerak.ikon}>
          <Icon size={20} strokeWidth={2} color={color} />
        </Animated.View>
        <Hitungan jumlah={jumlah} warna={fg} style={gaya.hitungan} />
      </Sentuh>
    </Animated.View>
  );
}

/** Returns the mood, or "selesai" for a short time after the last item has been sent. */
function useTampilan(mood: MoodSinkron): TampilanSinkron {
  const tandaBuang = useDiscardMark();
  const [kini, setKini] = useState({ mood, tandaBuang, selesai: false });
  if (kini.mood !== mood || kini.tandaBuang !== tandaBuang) {
    const habis = mood === 'idle' && (kini.mood === 'mengirim' || kini.mood === 'menunggu');
    // Work that the user has deleted was not delivered.
    setKini({ mood, tandaBuang, selesai: habis && kini.tandaBuang === tandaBuang });
  }
  useEffect(() => {
    if (!kini.selesai) return;
    const jeda = setTimeout(() => setKini({ ...kini, selesai: false }), LAMA_SELESAI_MS);
    return () => clearTimeout(jeda);
  }, [kini]);
  return kini.selesai ? 'selesai' : mood;
}

const gaya = StyleSheet.create({
  tombol: { alignItems: 'center', justifyContent: 'center' },
  lapisan: { position: 'absolute', pointerEvents: 'none' },
  cincin: { borderWidth: 2, borderTopColor: 'transparent' },
  hitungan: { position: 'absolute', top: -2, right: -2 },
});
