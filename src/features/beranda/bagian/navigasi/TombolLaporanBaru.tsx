import Plus from 'lucide-react-native/icons/plus';
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withRepeat,
  withSpring,
  withTiming,
} from 'react-native-reanimated';

import { useGerakDikurangi } from '@/shared/ui/gerak';
import { withHaptic } from '@/shared/ui/haptics';
import { RADIUS_MENGAMBANG } from '@/shared/ui/kaca';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';

import { BAYANGAN_TOMBOL_BARU } from '../../warna';

const PEGAS = { damping: 18, stiffness: 420, mass: 0.6 };

/** Opens the menu of new reports on a screen without the bottom bar. It glows twice when it appears. */
export function TombolLaporanBaru({ onPress }: { onPress: () => void }) {
  const { aksenIsi, teksDiAksen } = useWarna();
  const kurangiGerak = useGerakDikurangi();
  const tekan = useSharedValue(0);
  const denyut = useSharedValue(0);
  useEffect(() => {
    if (kurangiGerak) return;
    denyut.set(withDelay(700, withRepeat(withTiming(1, { duration: 1100, easing: Easing.out(Easing.cubic) }), 2)));
  }, [kurangiGerak, denyut]);

  const cincin = useAnimatedStyle(() => {
    const d = denyut.get();
    return { opacity: d === 0 ? 0 : 0.45 * (1 - d), transform: [{ scaleX: 1 + 0.12 * d }, { scaleY: 1 + 0.4 * d }] };
  });
  const pil = useAnimatedStyle(() =>
    kurangiGerak ? { opacity: 1 - 0.25 * tekan.get() } : { transform: [{ scale: 1 - 0.05 * tekan.get() }] },
  );
  const tanda = useAnimatedStyle(() => ({ transform: [{ rotate: `${kurangiGerak ? 0 : 90 * tekan.get()}deg` }] }));
  const isi = { backgroundColor: aksenIsi };
  return (
    <View>
      <Animated.View style={[gaya.cincin, isi, cincin]} />
      <Sentuh
        aria-label="Laporan baru di luar Work Order"
        hitSlop={4}
        style={gaya.sentuh}
        gayaDitekan={gaya.tetap}
        onPressIn={() => tekan.set(withSpring(1, PEGAS))}
        onPressOut={() => tekan.set(withSpring(0, PEGAS))}
        onPress={withHaptic(onPress)}
      >
        <Animated.View style={[gaya.pil, isi, pil]}>
          <Animated.View style={tanda}>
            <Plus size={18} color={teksDiAksen} strokeWidth={2.5} />
          </Animated.View>
          <Text variant="subjudul" warna="teksDiAksen">
            Laporan baru
          </Text>
        </Animated.View>
      </Sentuh>
    </View>
  );
}

const gaya = StyleSheet.create({
  cincin: { ...StyleSheet.absoluteFill, borderRadius: RADIUS_MENGAMBANG, pointerEvents: 'none' },
  sentuh: { height: 44 },
  tetap: { opacity: 1 },
  pil: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: 16,
    borderRadius: RADIUS_MENGAMBANG,
    boxShadow: BAYANGAN_TOMBOL_BARU,
  },
});
