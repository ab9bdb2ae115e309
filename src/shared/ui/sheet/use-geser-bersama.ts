import { useLayoutEffect, useMemo } from 'react';
import { Gesture, type NativeGesture, type PanGesture } from 'react-native-gesture-handler';

/**
 * The gesture of a list that scrolls on while `pan`, which moves what the list stands in, follows the same finger. The library only
 * keeps the number that `pan` had at first. It has another one once the screens that covered both are closed, and the drag would then end
 * each scroll.
 */
export function useGeserBersama(pan: PanGesture, testId: string): NativeGesture {
  // By default Android alone ends it as soon as the finger leaves the list, which then stops dead.
  const daftar = useMemo(() => Gesture.Native().withTestId(testId).shouldCancelWhenOutside(false), [testId]);
  useLayoutEffect(() => {
    daftar.simultaneousWithExternalGesture(pan);
  }, [daftar, pan]);
  return daftar;
}
