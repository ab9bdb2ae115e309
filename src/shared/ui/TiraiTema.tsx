import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { Easing, ReduceMotion, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { useGerakDikurangi } from './gerak';
import { DURASI_TIRAI_NAIK, DURASI_TIRAI_TURUN, setTiraiAktif, useTirai } from './tema';

// With reduced motion no curtain is shown at all, so one that is shown must always animate.
const reduceMotion = ReduceMotion.Never;
const NAIK = { duration: DURASI_TIRAI_NAIK, easing: Easing.out(Easing.quad), reduceMotion };
const TURUN = { duration: DURASI_TIRAI_TURUN, easing: Easing.inOut(Easing.quad), reduceMotion };

/** Covers the whole window for the half second in which every screen takes on its new colours. */
export function TiraiTema() {
  const { warna, fase } = useTirai();
  const gerakDikurangi = useGerakDikurangi();
  const opasitas = useSharedValue(0);
  const gayaOpasitas = useAnimatedStyle(() => ({ opacity: opasitas.get() }));

  useEffect(() => {
    setTiraiAktif(!gerakDikurangi);
    return () => setTiraiAktif(false);
  }, [gerakDikurangi]);

  useEffect(() => {
    if (fase === 'naik') opasitas.set(withTiming(1, NAIK));
    else if (fase === 'turun') opasitas.set(withTiming(0, TURUN));
    else opasitas.set(0);
  }, [fase, opasitas]);

  if (warna === null) return null;
  return <Animated.View style={[gaya.tirai, { backgroundColor: warna }, gayaOpasitas]} />;
}

const gaya = StyleSheet.create({
  tirai: { ...StyleSheet.absoluteFill, zIndex: 9999, elevation: 9999 },
});
