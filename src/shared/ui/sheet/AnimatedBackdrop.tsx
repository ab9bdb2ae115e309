import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

import { HITAM } from '../warna';

const PUDAR = { duration: 220, easing: Easing.out(Easing.cubic) };

interface AnimatedBackdropProps {
  visible: boolean;
  /** At rest it is drawn without an animation. */
  diam?: boolean;
  tintOpacity?: number;
}

export function AnimatedBackdrop({ visible, diam = false, tintOpacity = 0.35 }: AnimatedBackdropProps) {
  const kemajuan = useSharedValue(0);
  const pudar = useAnimatedStyle(() => ({ opacity: kemajuan.get() * tintOpacity }));

  useEffect(() => {
    kemajuan.set(withTiming(visible ? 1 : 0, PUDAR));
  }, [visible, kemajuan]);

  return <Animated.View style={[gaya.tirai, diam ? { opacity: tintOpacity } : pudar]} />;
}

const gaya = StyleSheet.create({
  tirai: { ...StyleSheet.absoluteFill, backgroundColor: HITAM, pointerEvents: 'none' },
});
