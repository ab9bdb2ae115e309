import { StyleSheet, View } from 'react-native';
import Animated, { cubicBezier } from 'react-native-reanimated';
import { SafeAreaView } from 'react-native-safe-area-context';

import { LatarMasuk } from './LatarMasuk';
import { LoadingDot } from './LoadingDot';
import { Logo } from './Logo';
import { Text } from './Text';
import { versiAplikasi } from './versi';
import { WARNA_MASUK } from './warna';

/**
 * Between the splash screen and the first real one. It looks the same in every theme. With a message it goes on for a later
 * step of the start, whose logo is there already.
 */
export function AppLoadingScreen({ pesan }: { pesan?: string }) {
  return (
    <View style={gaya.layar} aria-busy>
      <LatarMasuk />
      <SafeAreaView edges={['top', 'bottom']} style={gaya.kolom}>
        <View style={gaya.ruang} />
        <Animated.View style={[gaya.logo, !pesan && muncul]}>
          <View style={gaya.cahaya}>
            <Logo.Mark width={96} height={96} />
          </View>
          <Logo.Wordmark width={200} height={36} />
        </Animated.View>
        <View style={[gaya.ruang, gaya.bawah]}>
          <View style={gaya.titik}>
            <LoadingDot delay={0} />
            <LoadingDot delay={150} />
            <LoadingDot delay={300} />
          </View>
          <Text style={gaya.pesan}>{pesan ?? 'Mempersiapkan aplikasi…'}</Text>
        </View>
        <Text style={gaya.versi}>v{versiAplikasi()}</Text>
      </SafeAreaView>
    </View>
  );
}

/** Fades in and grows a little past its size, also for who wants less motion. */
const muncul = {
  animationName: [{ from: { opacity: 0 } }, { from: { transform: [{ scale: 0.92 }] } }],
  animationDuration: [380, 480],
  animationTimingFunction: [cubicBezier(1 / 3, 2 / 3, 2 / 3, 1), cubicBezier(1 / 3, 1.4, 2 / 3, 1)],
};

const gaya = StyleSheet.create({
  layar: { flex: 1 },
  kolom: { flex: 1, alignItems: 'center' },
  ruang: { flex: 1 },
  logo: { alignItems: 'center', gap: 20 },
  cahaya: { borderRadius: 48, boxShadow: WARNA_MASUK.cahayaLogo },
  bawah: { justifyContent: 'flex-end', alignItems: 'center', gap: 14 },
  titik: { flexDirection: 'row', gap: 7 },
  pesan: { fontSize: 11.5, fontWeight: '600', color: WARNA_MASUK.pesan },
  versi: { marginTop: 14, marginBottom: 16, fontSize: 10.5, color: WARNA_MASUK.versi },
});
