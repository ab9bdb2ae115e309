import { useSharedValue } from 'react-native-reanimated';

import type { Gravity, UseGravity } from './types';

/** How the phone is held when the sensor starts. */
export const hand: { gravity: Gravity } = { gravity: { x: 0, y: -9.8, z: 0 } };

export const useGravity: UseGravity = () => useSharedValue(hand.gravity);
