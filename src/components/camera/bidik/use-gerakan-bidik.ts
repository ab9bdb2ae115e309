/*
 * Turns pinch, vertical drag and tap into zoom, exposure and focus. Each gesture works on shared
 * values on the animation thread and hands its result to React with `scheduleOnRN`. The flow is a
 * loop: React's value is mirrored into a shared value, the gesture moves the mirror ahead, and
 * React's later update sets it to the value it was told.
 */
import { useEffect, useMemo } from 'react';
import { Gesture } from 'react-native-gesture-handler';
import { useAnimatedStyle, useSharedValue, withSequence, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import type { KemampuanKamera } from '../permukaan/types';
import type { Setelan } from '../setelan';
import { zoomSetelahCubit } from '../zoom';

/**
 * The ring's side, also needed to centre it on the finger.
 */
export const SISI_FOKUS = 72;
/**
 * Dragging this far changes the exposure by 1.
 */
const PIKSEL_PER_EV = 120;
/** A gloved finger trembles: less than this is still a tap. */
const AMBANG_GESER = 14;

export interface OpsiGerakan extends Pick<Setelan, 'zoom' | 'eksposur'> {
  /** Without one, dragging does nothing. */
  rentangEksposur: KemampuanKamera['eksposur'];
  /** Both callbacks must keep their identity. */
  onAtur: (ubahan: Partial<Setelan>) => void;
  onFokus: (x: number, y: number) => void;
}

/** Follows the fingers on the animation thread, and tells React only when zoom or exposure has moved a whole step. */
export function useGerakanBidik({ zoom, eksposur, rentangEksposur, onAtur, onFokus }: OpsiGerakan) {
  const cubit = useCubit(zoom, onAtur);
  const geser = useGeser(eksposur, rentangEksposur, onAtur);
  const { ketuk, gayaFokus } = useKetuk(onFokus);
  // The first gesture to activate cancels the others, so a drag can't also focus. The parts are
  // memoised, since a changed one builds the whole gesture anew.
  const gerakan = useMemo(() => Gesture.Race(cubit, geser, ketuk), [cubit, geser, ketuk]);
  return { gerakan, gayaFokus };
}

/** A copy on the animation thread, which also follows what a button has set. */
function useCermin(nilai: number) {
  const cermin = useSharedValue(nilai);
  useEffect(() => cermin.set(nilai), [cermin, nilai]);
  return cermin;
}

function useCubit(zoom: number, onAtur: OpsiGerakan['onAtur']) {
  const zoomKini = useCermin(zoom);
  // The pinch's `scale` counts from its start, so it is applied to the zoom held then. Applied to
  // the current zoom it would compound with each update.
  const zoomStart = useSharedValue(0);
  return useMemo(
    () =>
      Gesture.Pinch()
        .withTestId('cubit-zoom')
        .onStart(() => zoomStart.set(zoomKini.get()))
        .onUpdate(({ scale }) => {
          const langkah = zoomSetelahCubit(zoomStart.get(), scale);
          if (langkah === zoomKini.get()) return;
          // Set before React hears of it, so that the next update compares with the new step and
          // doesn't report it twice.
          zoomKini.set(langkah);
          scheduleOnRN(onAtur, { zoom: langkah });
        }),
    [zoomKini, zoomStart, onAtur],
  );
}

function useGeser(eksposur: number, rentang: OpsiGerakan['rentangEksposur'], onAtur: OpsiGerakan['onAtur']) {
  const eksposurKini = useCermin(eksposur);
  const eksposurStart = useSharedValue(0);
  // Without a range both limits are 0 and the gesture is disabled. As plain numbers they also keep
  // the memo valid when a new range object holds the same limits.
  const { min: evMin = 0, max: evMaks = 0 } = rentang ?? {};
  return useMemo(
    () =>
      Gesture.Pan()
        .withTestId('geser-eksposur')
        .enabled(evMaks > evMin)
        .maxPointers(1)
        .activeOffsetY([-AMBANG_GESER, AMBANG_GESER])
        .onStart(() => eksposurStart.set(eksposurKini.get()))
        .onUpdate(({ translationY }) => {
          // Up is negative, so it is subtracted: from 0.5, a drag of 60 upwards gives 0.5 + 0.5 =
          // 1. The total is clamped, so with a maximum of 2 a drag of 300 stops at 2.
          const berikut = Math.min(evMaks, Math.max(evMin, eksposurStart.get() - translationY / PIKSEL_PER_EV));
          // Steps of 0.1: 0.917 becomes 0.9. Equal steps give the identical number, which the
          // comparison below relies on.
          const langkah = Math.round(berikut * 10) / 10;
          if (langkah === eksposurKini.get()) return;
          eksposurKini.set(langkah);
          scheduleOnRN(onAtur, { eksposur: langkah });
        }),
    [eksposurKini, eksposurStart, evMin, evMaks, onAtur],
  );
}

function useKetuk(onFokus: OpsiGerakan['onFokus']) {
  const focusX = useSharedValue(0);
  const focusY = useSharedValue(0);
  const focusOpacity = useSharedValue(0);
  const focusScale = useSharedValue(1);

  const ketuk = useMemo(
    () =>
      Gesture.Tap()
        .withTestId('ketuk-fokus')
        .maxDistance(AMBANG_GESER)
        .onStart(({ x, y }) => {
          focusX.set(x);
          focusY.set(y);
          // Jumps to 1.2 in no time, then shrinks onto the spot while the opacity rises, lingers
          // and fades.
          focusScale.set(withSequence(withTiming(1.2, { duration: 0 }), withTiming(1, { duration: 220 })));
          focusOpacity.set(
            withSequence(
              withTiming(1, { duration: 90 }),
              withTiming(0.55, { duration: 300 }),
              withTiming(0, { duration: 600 }),
            ),
          );
          scheduleOnRN(onFokus, x, y);
        }),
    [focusX, focusY, focusOpacity, focusScale, onFokus],
  );

  // The shift moves the ring's centre to the tap: for x = 100 it starts at 100 - 36 = 64 and ends
  // at 136. Scaling comes last, so it doesn't stretch the shift.
  const gayaFokus = useAnimatedStyle(() => ({
    opacity: focusOpacity.get(),
    transform: [
      { translateX: focusX.get() - SISI_FOKUS / 2 },
      { translateY: focusY.get() - SISI_FOKUS / 2 },
      { scale: focusScale.get() },
    ],
  }));
  return { ketuk, gayaFokus };
}
