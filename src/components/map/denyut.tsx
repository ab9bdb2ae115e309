import { StyleSheet } from 'react-native';
import Animated, { cubicBezier, type CSSAnimationProperties } from 'react-native-reanimated';

import { useLayarFokusAman } from '@/shared/network/polling';
import { useGerakDikurangi } from '@/shared/ui/gerak';

const SISI = 64;

/** A ring that grows and fades around the selected marker, over and over, while its screen can be seen. */
export function DenyutTerpilih({ warna }: { warna: string }) {
  const isTerlihat = useLayarFokusAman();
  if (useGerakDikurangi() || !isTerlihat) return null;
  return <Animated.View style={[gaya.cincin, DENYUT, { borderColor: warna }]} />;
}

const MEMUDAR = { from: { opacity: 0.55 }, to: { opacity: 0 } };
const MEMBESAR = { from: { transform: [{ scale: 0.6 }] }, to: { transform: [{ scale: 1 }] } };

const DENYUT: CSSAnimationProperties = {
  animationName: [MEMUDAR, MEMBESAR],
  animationDuration: 2000,
  animationIterationCount: 'infinite',
  // The second curve is 1 - (1 - t)², which grows quickly at first.
  animationTimingFunction: ['linear', cubicBezier(1 / 3, 2 / 3, 2 / 3, 1)],
};

const gaya = StyleSheet.create({
  cincin: { width: SISI, height: SISI, borderRadius: SISI / 2, borderWidth: 2, pointerEvents: 'none' },
});
