/*
 * Turns a sync state and a number of failures into four animated styles. Effects start animations
 * on shared values, and the styles read those values, so the motions need no React render for each
 * frame. The endless motions need a focused screen and no reduced motion; the shake and the pop
 * need only the latter, and the ring's fade neither.
 */
import { useEffect, useRef } from 'react';
import {
  cancelAnimation,
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withRepeat,
  withSequence,
  withSpring,
  withTiming,
} from 'react-native-reanimated';

import { useLayarFokusAman } from '@/shared/network/polling';
import { useGerakDikurangi } from '@/shared/ui/gerak';

import type { TampilanSinkron } from '../../aturan';

/**
 * One timed step to a value, in milliseconds, slow at both ends unless another easing is given.
 */
const menuju = (nilai: number, duration: number, easing = Easing.inOut(Easing.quad)) =>
  withTiming(nilai, { duration, easing });

/** The sync button's motions: it turns while sending, pulses while waiting, and shakes when more has failed. */
export function useGerakSinkron(tampilan: TampilanSinkron, gagal: number) {
  const diam = useGerakDikurangi();
  // Under another screen nobody sees the motions without end, and they would cost the battery all the same.
  const berulang = useLayarFokusAman() && !diam;
  const cincin = useSharedValue(0);
  const putar = useSharedValue(0);
  const naik = useSharedValue(0);
  const denyut = useSharedValue(0);
  const getar = useSharedValue(0);
  const pop = useSharedValue(1);

  // Keeps the previous count, so that only a rise shakes: from 2 to 3 does, from 3 to 1 doesn't,
  // nor does the first render.
  const gagalTerakhir = useRef(gagal);
  useEffect(() => {
    if (gagal > gagalTerakhir.current && !diam) {
      // After the step to -1, four alternating runs end at -1 again, and the last step returns to
      // 0: 500 ms in all.
      getar.set(withSequence(menuju(-1, 50), withRepeat(menuju(1, 100), 4, true), menuju(0, 50)));
    }
    // Updated under reduced motion too, or switching motion back on would shake for an old
    // failure.
    gagalTerakhir.current = gagal;
  }, [gagal, diam, getar]);

  useEffect(() => {
    if (diam) return;
    pop.set(
      withSequence(
        menuju(tampilan === 'selesai' ? 1.35 : 0.85, 110),
        withSpring(1, { damping: 10, stiffness: 320, mass: 0.7 }),
      ),
    );
  }, [tampilan, diam, pop]);

  useEffect(() => {
    if (tampilan !== 'mengirim') return;
    cincin.set(menuju(1, 200));
    if (berulang) {
      // A repeat starts over from the value it began with, so a turn cancelled at 0.6 would
      // otherwise loop from 0.6 to 1.
      putar.set(0);
      putar.set(withRepeat(menuju(1, 1100, Easing.linear), -1));
      naik.set(
        withRepeat(withSequence(menuju(1, 550, Easing.out(Easing.quad)), menuju(0, 550, Easing.in(Easing.quad))), -1),
      );
    }
    // Also runs when only the focus is lost. The effect then follows at once and brings the ring
    // back, standing still.
    return () => {
      cincin.set(menuju(0, 200));
      cancelAnimation(putar);
      naik.set(menuju(0, 200));
    };
  }, [tampilan, berulang, cincin, putar, naik]);

  useEffect(() => {
    if (tampilan !== 'menunggu' || !berulang) return;
    denyut.set(0);
    denyut.set(withRepeat(withSequence(menuju(1, 1400, Easing.out(Easing.quad)), withDelay(300, menuju(0, 0))), -1));
    return () => denyut.set(menuju(0, 200));
  }, [tampilan, berulang, denyut]);

  return {
    getar: useAnimatedStyle(() => ({ transform: [{ translateX: getar.get() * 3 }] })),
    halo: useAnimatedStyle(() => ({
      opacity: (1 - denyut.get()) * 0.45,
      transform: [{ scale: 1 + denyut.get() * 0.6 }],
    })),
    cincin: useAnimatedStyle(() => ({ opacity: cincin.get(), transform: [{ rotate: `${putar.get() * 360}deg` }] })),
    ikon: useAnimatedStyle(() => ({ transform: [{ scale: pop.get() }, { translateY: -2 * naik.get() }] })),
  };
}
