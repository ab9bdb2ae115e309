import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';

import type { PowerSyncStatusSnapshot } from '@/shared/replica/status';
import { BilahKemajuan } from '@/shared/ui/BilahKemajuan';
import { useGerakDikurangi } from '@/shared/ui/gerak';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { fmtBulat } from '@/shared/util/angka';

import { teksOperasi } from '../aturan/gerbang';

type Kemajuan = Pick<PowerSyncStatusSnapshot, 'progress' | 'progressCurrent' | 'progressTotal'>;

/** The replica's running download. Until its size is known, the bar only shows that something happens. */
export function DownloadProgress(kemajuan: Kemajuan) {
  const { progress, progressCurrent, progressTotal } = kemajuan;
  const { aksenIsi, garis } = useWarna();
  const diam = useGerakDikurangi();
  const bagian = progressTotal && progress ? progress : null;
  const diterima = progressCurrent ? `${fmtBulat(progressCurrent)} operasi diterima` : 'Menyiapkan...';
  return (
    <View style={gaya.blok}>
      <View style={gaya.baris}>
        <Text variant="label">Progres unduh</Text>
        <Text variant="judul" warna="aksen" style={gaya.angka}>
          {bagian === null ? '···' : `${Math.round(bagian * 100)}%`}
        </Text>
      </View>
      {bagian === null ? (
        <View role="progressbar" style={[gaya.lintasan, { backgroundColor: garis }]}>
          <Animated.View style={[gaya.ruas, { backgroundColor: aksenIsi }, diam ? gaya.diTengah : menyapu]} />
        </View>
      ) : (
        <BilahKemajuan bagian={Math.max(0.02, bagian)} style={gaya.lintasan} />
      )}
      <View style={gaya.baris}>
        <Text variant="keterangan" style={gaya.angka}>
          {teksOperasi(kemajuan) ?? diterima}
        </Text>
        <Text variant="keterangan" style={gaya.miring}>
          Mohon tetap online
        </Text>
      </View>
    </View>
  );
}

const menyapu = {
  animationName: { from: { transform: [{ translateX: -120 }] }, to: { transform: [{ translateX: 350 }] } },
  animationDuration: 1400,
  animationTimingFunction: 'ease-in-out' as const,
  animationIterationCount: 'infinite' as const,
};

const gaya = StyleSheet.create({
  blok: { gap: spacing.sm },
  baris: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: spacing.md },
  angka: { fontVariant: ['tabular-nums'] },
  miring: { fontStyle: 'italic' },
  lintasan: { height: 8, borderRadius: radius.pill, overflow: 'hidden' },
  ruas: { width: 110, height: '100%', borderRadius: radius.pill },
  diTengah: { transform: [{ translateX: 115 }] },
});
