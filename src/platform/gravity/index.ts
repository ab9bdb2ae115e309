import { SensorType, useAnimatedSensor } from 'react-native-reanimated';

import type { UseGravity } from './types';

export const useGravity: UseGravity = () => useAnimatedSensor(SensorType.GRAVITY, { interval: 100 }).sensor;
