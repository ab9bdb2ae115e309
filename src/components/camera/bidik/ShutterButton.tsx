/*
 * Draws the shutter as three circles on one centre: a halo, a ring and a disc. Two sets of
 * animations drive them. Pressing moves the two scales through `pegas`, while `busy` runs the
 * halo, the ring's turning and the disc's colour through useGerakSibuk. They use separate shared
 * values, so letting go of the button doesn't stop the spinning that the press has started.
 */
import { useEffect } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import Animated, {
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withSequence,
  withSpring,
  withTiming,
} from 'react-native-reanimated';

import { hapticMedium, hapticSuccess } from '@/shared/ui/haptics';
import { Sentuh } from '@/shared/ui/Sentuh';
import { radius } from '@/shared/ui/token';

import { WARNA_KAMERA, warnaCakram } from '../warna';

const PEGAS = { damping: 15, stiffness: 250, mass: 0.6 };
/**
 * Also used to place the marker, so that it stays on the ring if the thickness changes.
 */
const TEBAL_CINCIN = 4;

interface ShutterButtonProps {
  onPress: () => void | Promise<void>;
  /** A photo is being taken: it turns red, spins, and takes no touches. */
  busy?: boolean;
  disabled?: boolean;
  /** The ring's diameter. */
  size?: number;
}

/**
 * At the default size of 82, the halo is 98 wide, the ring 82 and the disc 66. The ring's inner
 * edge is at 82 - 2 × 4 = 74, which leaves a gap of 4 around the disc.
 */
const lingkaran = (diameter: number) => ({ width: diameter, height: diameter, borderRadius: radius.full });

export function ShutterButton({ onPress, busy = false, disabled = false, size = 82 }: ShutterButtonProps) {
  const innerScale = useSharedValue(1);
  const outerScale = useSharedValue(1);
  const { ringRotate, haloOpacity, innerColorProgress } = useGerakSibuk(busy);

  const halo = useAnimatedStyle(() => ({ opacity: haloOpacity.get() }));
  const cincin = useAnimatedStyle(() => ({
    transform: [{ scale: outerScale.get() }, { rotate: `${ringRotate.get()}deg` }],
  }));
  const cakram = useAnimatedStyle(() => ({
    backgroundColor: warnaCakram(innerColorProgress.get()),
    transform: [{ scale: innerScale.get() }],
  }));

  // The disc gives way more than the ring, to 0.85 against 0.94, and both spring back to 1 on
  // release.
  const pegas = (dalam: number, luar: number) => {
    innerScale.set(withSpring(dalam, PEGAS));
    outerScale.set(withSpring(luar, PEGAS));
  };

  // `gaya.tetap` holds the whole button at full opacity when pressed or disabled; only the disc is
  // dimmed, by `gaya.mati`.
  return (
    <Sentuh
      aria-label="Jepret foto"
      sibuk={busy}
      disabled={disabled}
      style={[gaya.tengah, lingkaran(size + 16)]}
      gayaDitekan={gaya.tetap}
      gayaMati={gaya.tetap}
      onPressIn={() => {
        pegas(0.85, 0.94);
        hapticMedium();
      }}
      onPressOut={() => pegas(1, 1)}
      onPress={() => {
        hapticSuccess();
        // Returned, so that Sentuh receives the promise of an asynchronous handler.
        return onPress();
      }}
    >
      <Animated.View style={[gaya.halo, lingkaran(size + 16), halo]} />
      <Animated.View style={[gaya.cincin, lingkaran(size), cincin]}>
        {busy && <View style={gaya.penanda} />}
      </Animated.View>
      <Animated.View style={[gaya.tengah, lingkaran(size - 16), disabled && gaya.mati, cakram]}>
        {busy && <ActivityIndicator color={WARNA_KAMERA.teks} />}
      </Animated.View>
    </Sentuh>
  );
}

function useGerakSibuk(busy: boolean) {
  const ringRotate = useSharedValue(0);
  const haloOpacity = useSharedValue(0);
  const innerColorProgress = useSharedValue(0);

  useEffect(() => {
    innerColorProgress.set(withTiming(busy ? 1 : 0, { duration: 200 }));
    if (!busy) {
      haloOpacity.set(withTiming(0, { duration: 200 }));
      // A plain value stops the endless turning and puts the ring upright, ready for the next
      // start from 0.
      ringRotate.set(0);
      return;
    }
    const naik = withTiming(0.6, { duration: 700, easing: Easing.out(Easing.ease) });
    const turun = withTiming(0, { duration: 700, easing: Easing.in(Easing.ease) });
    // One pulse takes 1.4 seconds, and -1 repeats it until another value is set.
    haloOpacity.set(withRepeat(withSequence(naik, turun), -1));
    // Each round starts again at 0, which looks the same as 360, so the turning has no visible
    // jump.
    ringRotate.set(withRepeat(withTiming(360, { duration: 2500, easing: Easing.linear }), -1));
  }, [busy, ringRotate, haloOpacity, innerColorProgress]);

  return { ringRotate, haloOpacity, innerColorProgress };
}

/**
 * A plain ring looks the same at each angle; `penanda` makes its turning visible. Its top of -7
 * counts from inside the border of 4, so it starts 3 above the ring and, being 8 high, ends 1
 * inside it.
 */
const gaya = StyleSheet.create({
  tengah: { alignItems: 'center', justifyContent: 'center' },
  tetap: { opacity: 1 },
  mati: { opacity: 0.5 },
  halo: { position: 'absolute', borderWidth: 2, borderColor: WARNA_KAMERA.teks },
  cincin: { position: 'absolute', alignItems: 'center', borderWidth: TEBAL_CINCIN, borderColor: WARNA_KAMERA.teks },
  penanda: { top: -TEBAL_CINCIN - 3, width: 4, height: 8, borderRadius: 2, backgroundColor: WARNA_KAMERA.aktif },
});
