import { StyleSheet } from 'react-native';
import Animated from 'react-native-reanimated';

import { useGerakDikurangi } from './gerak';
import { PUTIH } from './warna';

const NAIK_TURUN = 600;

const REDUP = { opacity: 0.3, transform: [{ scale: 0.85 }] };
const TERANG = { opacity: 1, transform: [{ scale: 1.15 }] };

/** Every round begins with the delay, so dots with different delays drift apart. */
function denyut(delay: number) {
  const putaran = delay + 2 * NAIK_TURUN;
  return {
    animationName: { 0: REDUP, [delay / putaran]: REDUP, [(delay + NAIK_TURUN) / putaran]: TERANG, 1: REDUP },
    animationDuration: putaran,
    animationIterationCount: 'infinite',
    animationTimingFunction: 'ease-in-out',
  } as const;
}

export function LoadingDot({ delay }: { delay: number }) {
  const gerakDikurangi = useGerakDikurangi();
  return <Animated.View style={[gaya.titik, !gerakDikurangi && denyut(delay)]} />;
}

const gaya = StyleSheet.create({
  titik: { width: 7, height: 7, borderRadius: 3.5, backgroundColor: PUTIH, ...REDUP },
});
