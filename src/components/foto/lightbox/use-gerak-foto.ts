import { useEffect, useMemo, useState } from 'react';
import { Gesture } from 'react-native-gesture-handler';
import {
  useAnimatedReaction,
  useAnimatedStyle,
  useSharedValue,
  withSpring,
  withTiming,
  type SharedValue,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { useLajuJari } from '@/shared/ui/laju-jari';

const MIN_SCALE = 1;
const MAX_SCALE = 4;
/** A pinch may go this far below the smallest size, and springs back. */
const LOWEST_PINCH = 0.6;
const DOUBLE_TAP_SCALE = 2;

/** A drag closes the lightbox beyond this share of the window's height, or this many points per second. */
const SWIPE_DISMISS_DISTANCE = 0.25;
const SWIPE_DISMISS_VELOCITY = 1000;
const DRAG_START = 10;
const FLING_OUT = { duration: 220 };
const SNAP_BACK = { damping: 20, stiffness: 220, mass: 0.6 };

function useZoom(aktif: boolean) {
  const scale = useSharedValue(MIN_SCALE);
  const x = useSharedValue(0);
  const y = useSharedValue(0);
  // Where the last gesture left the photo.
  const savedScale = useSharedValue(MIN_SCALE);
  const savedOffset = useSharedValue({ x: 0, y: 0 });

  const [zoomed, setZoomed] = useState(false);
  useAnimatedReaction(
    () => scale.get() > MIN_SCALE,
    (sekarang, sebelumnya) => {
      if (sekarang !== (sebelumnya ?? false)) scheduleOnRN(setZoomed, sekarang);
    },
  );

  const { resetTransform, pinch, doubleTap } = useMemo(() => {
    const resetTransform = () => {
      'worklet';
      scale.set(withTiming(MIN_SCALE));
      x.set(withTiming(0));
      y.set(withTiming(0));
      savedScale.set(MIN_SCALE);
      savedOffset.set({ x: 0, y: 0 });
    };
    const pinch = Gesture.Pinch()
      .withTestId('cubit-foto')
      .onUpdate((cubit) => scale.set(Math.max(LOWEST_PINCH, Math.min(MAX_SCALE, savedScale.get() * cubit.scale))))
      .onEnd(() => (scale.get() < MIN_SCALE ? resetTransform() : savedScale.set(scale.get())));
    const doubleTap = Gesture.Tap()
      .withTestId('ketuk-foto')
      .numberOfTaps(2)
      .onEnd((_, berhasil) => {
        if (!berhasil) return;
        if (scale.get() > MIN_SCALE) return resetTransform();
        scale.set(withTiming(DOUBLE_TAP_SCALE));
        savedScale.set(DOUBLE_TAP_SCALE);
      });
    return { resetTransform, pinch, doubleTap };
  }, [scale, x, y, savedScale, savedOffset]);

  const drag = useMemo(
    () =>
      Gesture.Pan()
        .enabled(zoomed)
        .maxPointers(1)
        .onUpdate(({ translationX, translationY }) => {
          if (scale.get() <= MIN_SCALE) return;
          x.set(savedOffset.get().x + translationX);
          y.set(savedOffset.get().y + translationY);
        })
        .onEnd(() => {
          if (scale.get() > MIN_SCALE) savedOffset.set({ x: x.get(), y: y.get() });
        }),
    [zoomed, scale, x, y, savedOffset],
  );

  // A zoomed photo that is left by its thumbnail would otherwise keep the pager from moving.
  useEffect(() => {
    if (!aktif && zoomed) resetTransform();
  }, [aktif, zoomed, resetTransform]);

  return { scale, x, y, zoomed, pinch, doubleTap, drag };
}

interface Opsi {
  /** This page is the one in view. */
  aktif: boolean;
  tinggi: number;
  /** From 0 at rest to 1 when a drag has gone far enough to close. */
  dismissProgress: SharedValue<number>;
  onDismiss: () => void;
}

/** Pinch, double tap and drag on one photo. All of it runs on the animation thread. */
export function useGerakFoto({ aktif, tinggi, dismissProgress, onDismiss }: Opsi) {
  const { scale, x, y, zoomed, pinch, doubleTap, drag } = useZoom(aktif);
  const dismissTy = useSharedValue(0);
  const lajuJari = useLajuJari();

  const gesture = useMemo(() => {
    const jarakTutup = SWIPE_DISMISS_DISTANCE * tinggi;
    const flingOut = (arah: 1 | -1) => {
      'worklet';
      dismissTy.set(withTiming(arah * tinggi, FLING_OUT, () => scheduleOnRN(onDismiss)));
      dismissProgress.set(withTiming(1, FLING_OUT));
    };
    const snapBack = () => {
      'worklet';
      dismissTy.set(withSpring(0, SNAP_BACK));
      dismissProgress.set(withSpring(0, SNAP_BACK));
    };
    const dismiss = Gesture.Pan()
      .withTestId('tutup-foto')
      .enabled(!zoomed)
      .maxPointers(1)
      .activeOffsetY([-DRAG_START, DRAG_START])
      .failOffsetX([-DRAG_START, DRAG_START])
      .onStart(({ translationY }) => lajuJari.mulai(translationY))
      .onUpdate(({ translationY }) => {
        lajuJari.ikuti(translationY);
        if (scale.get() > MIN_SCALE) return;
        dismissTy.set(translationY);
        dismissProgress.set(Math.min(1, Math.abs(translationY) / jarakTutup));
      })
      .onEnd(({ translationY, velocityY }, berhasil) => {
        const cukup =
          Math.abs(translationY) > jarakTutup || Math.abs(lajuJari.saatLepas(velocityY)) > SWIPE_DISMISS_VELOCITY;
        if (berhasil && cukup && scale.get() <= MIN_SCALE) flingOut(translationY < 0 ? -1 : 1);
        else snapBack();
      });
    return Gesture.Simultaneous(pinch, Gesture.Race(doubleTap, drag, dismiss));
  }, [tinggi, zoomed, scale, dismissTy, dismissProgress, lajuJari, onDismiss, pinch, doubleTap, drag]);

  const style = useAnimatedStyle(() => {
    const menyusut = 1 - Math.min(0.1, Math.abs(dismissTy.get()) / (2 * tinggi));
    const skala = scale.get() > MIN_SCALE ? scale.get() : menyusut;
    return { transform: [{ translateX: x.get() }, { translateY: y.get() + dismissTy.get() }, { scale: skala }] };
  });

  return { gesture, style, zoomed };
}
