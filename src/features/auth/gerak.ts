import {
  css,
  cubicBezier,
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withSequence,
  withTiming,
} from 'react-native-reanimated';

const MELUNCUR = cubicBezier(0.23, 1, 0.32, 1);

export const gerak = css.create({
  muncul: {
    animationName: {
      from: { opacity: 0, transform: [{ scale: 0.9 }] },
      to: { opacity: 1, transform: [{ scale: 1 }] },
    },
    animationDuration: 620,
    animationTimingFunction: MELUNCUR,
  },
  naik: {
    animationName: {
      from: { opacity: 0, transform: [{ translateY: 40 }] },
      to: { opacity: 1, transform: [{ translateY: 0 }] },
    },
    animationDuration: 560,
    animationDelay: 160,
    animationFillMode: 'backwards',
    animationTimingFunction: MELUNCUR,
  },
  // The zoom runs only once, because an endless animation costs battery.
  zumPelan: {
    animationName: { from: { transform: [{ scale: 1 }] }, to: { transform: [{ scale: 1.06 }] } },
    animationDuration: 12_000,
    animationFillMode: 'forwards',
    animationTimingFunction: 'ease-out',
  },
  denyut: {
    animationName: {
      from: { opacity: 0.55, transform: [{ scale: 0.94 }] },
      to: { opacity: 1, transform: [{ scale: 1.06 }] },
    },
    animationDuration: 900,
    animationDirection: 'alternate',
    animationIterationCount: 'infinite',
    animationTimingFunction: 'ease-in-out',
  },
});

const LANGKAH_GUNCANGAN = [8, -8, 6, -4, 0];

export function useGuncangan() {
  const geser = useSharedValue(0);
  const gaya = useAnimatedStyle(() => ({ transform: [{ translateX: geser.get() }] }));
  const guncang = () =>
    geser.set(withSequence(...LANGKAH_GUNCANGAN.map((px) => withTiming(px, { duration: 55, easing: Easing.linear }))));
  return { gaya, guncang };
}
