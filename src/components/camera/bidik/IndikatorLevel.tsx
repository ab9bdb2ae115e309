import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useDerivedValue } from 'react-native-reanimated';

import type { GravitySensor } from '@/platform/gravity/types';
import { sudutTegak } from '@/shared/media/rencana-foto';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';

import { WARNA_KAMERA } from '../warna';

const BATAS_RATA_DERAJAT = 2;

/**
 * A line that stays parallel to the horizon. It goes by gravity: the rotation sensor's roll jumps about while a phone
 * stands upright, which is how a camera is held.
 */
export function IndikatorLevel({ gravitasi }: { gravitasi: GravitySensor }) {
  const sikap = useDerivedValue(() => {
    const { x, y, z } = gravitasi.get();
    const sudut = sudutTegak(x, y, z);
    // Held sideways is straight too. A phone that lies flat has no horizon.
    const rata = sudut !== null && Math.abs(sudut - Math.round(sudut / 90) * 90) < BATAS_RATA_DERAJAT;
    return { sudut: sudut ?? 0, rata };
  });
  const garis = useAnimatedStyle(() => ({ transform: [{ rotate: `${sikap.get().sudut}deg` }] }));
  const titik = useAnimatedStyle(() => ({
    backgroundColor: sikap.get().rata ? WARNA_KAMERA.rata : WARNA_KAMERA.aktif,
    transform: [{ scale: sikap.get().rata ? 1.2 : 1 }],
  }));
  const lencana = useAnimatedStyle(() => ({ opacity: sikap.get().rata ? 1 : 0 }));

  return (
    <View style={[StyleSheet.absoluteFill, gaya.lapisan]}>
      <Animated.View style={[gaya.garis, garis]} />
      <Animated.View style={[gaya.titik, titik]} />
      <Animated.View style={[gaya.lencana, lencana]}>
        <Text style={gaya.teks}>LEVEL</Text>
      </Animated.View>
    </View>
  );
}

const gaya = StyleSheet.create({
  lapisan: { alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
  garis: { position: 'absolute', width: '80%', height: 2, backgroundColor: WARNA_KAMERA.garisLevel },
  titik: { width: 10, height: 10, borderRadius: radius.full },
  lencana: {
    position: 'absolute',
    top: '50%',
    marginTop: spacing.lg,
    paddingHorizontal: spacing.md,
    paddingVertical: 2,
    borderRadius: radius.full,
    backgroundColor: WARNA_KAMERA.rata,
  },
  teks: { fontSize: 10, fontWeight: '800', letterSpacing: 0.8, color: WARNA_KAMERA.teksDiRata },
});
