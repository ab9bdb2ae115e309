import Plus from 'lucide-react-native/icons/plus';
import { StyleSheet, View } from 'react-native';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withSpring, withTiming } from 'react-native-reanimated';

import { useGerakDikurangi } from '@/shared/ui/gerak';
import { withHaptic } from '@/shared/ui/haptics';
import { KacaBilah } from '@/shared/ui/kaca';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { HITAM } from '@/shared/ui/warna';

/** The bar's own space above and below its cells. */
export const JARAK_BARIS = 8;

const BINGKAI = 64;
const BULATAN = 54;
const NAIK = 30;

/** How far the frame stands above the bar's upper edge. */
const TONJOLAN = NAIK - JARAK_BARIS;

/** The raised button in the middle of the bar, which bulges around it. */
export function ModernFAB({ onPress }: { onPress: () => void }) {
  const { aksenIsi, teksDiAksen } = useWarna();
  const gerak = useGerakDikurangi() ? 0 : 1;
  const tekan = useSharedValue(0);
  const bulatan = useAnimatedStyle(() => ({ transform: [{ scale: 1 - 0.06 * tekan.get() * gerak }] }));
  const gelap = useAnimatedStyle(() => ({ opacity: 0.18 * tekan.get() }));
  const tanda = useAnimatedStyle(() => ({
    transform: [{ rotate: `${90 * tekan.get() * gerak}deg` }, { scale: 1 - 0.08 * tekan.get() * gerak }],
  }));
  return (
    <View style={gaya.bingkai}>
      <View style={gaya.tonjolan}>
        <View style={gaya.cakram}>
          <KacaBilah radius={BINGKAI / 2} />
        </View>
      </View>
      <Sentuh
        aria-label="Buat laporan baru"
        hitSlop={4}
        pressRetentionOffset={16}
        gayaDitekan={gaya.tetap}
        onPressIn={() => tekan.set(withTiming(1, { duration: 120, easing: Easing.bezier(0.23, 1, 0.32, 1) }))}
        onPressOut={() => tekan.set(withSpring(0, { duration: 400, dampingRatio: 0.8 }))}
        onPress={withHaptic(onPress)}
      >
        <Animated.View style={[gaya.bulatan, { backgroundColor: aksenIsi }, bulatan]}>
          <Animated.View style={[gaya.gelap, gelap]} />
          <Animated.View style={tanda}>
            <Plus size={26} color={teksDiAksen} strokeWidth={2.5} />
          </Animated.View>
        </Animated.View>
      </Sentuh>
    </View>
  );
}

const gaya = StyleSheet.create({
  bingkai: { width: BINGKAI, height: BINGKAI, marginTop: -NAIK, alignItems: 'center', justifyContent: 'center' },
  tonjolan: {
    position: 'absolute',
    top: 0,
    width: BINGKAI,
    height: TONJOLAN + 1,
    overflow: 'hidden',
    pointerEvents: 'none',
  },
  cakram: { width: BINGKAI, height: BINGKAI },
  tetap: { opacity: 1 },
  bulatan: {
    width: BULATAN,
    height: BULATAN,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: BULATAN / 2,
    overflow: 'hidden',
  },
  gelap: { ...StyleSheet.absoluteFill, backgroundColor: HITAM },
});
