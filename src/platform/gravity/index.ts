import { requireOptionalNativeModule } from 'expo';
import { useEffect } from 'react';
import { InterfaceOrientation, SensorType, useAnimatedSensor } from 'react-native-reanimated';

import { type Force, gravityFrom } from './accelerometer';
import type { UseGravity } from './types';

const INTERVAL_MS = 100;
/** A gravity sensor has told its first value by then. */
const PATIENCE_MS = 300;
const NONE = { x: 0, y: 0, z: 0, interfaceOrientation: InterfaceOrientation.ROTATION_0 };

/** The part of expo-sensors that is used here. */
interface Accelerometer {
  setUpdateInterval(ms: number): void;
  addListener(event: 'accelerometerDidUpdate', listener: (force: Force) => void): { remove(): void };
}

/** Android makes its gravity sensor out of a gyroscope, which many cheap phones lack. All have an accelerometer. */
export const useGravity: UseGravity = () => {
  const { sensor } = useAnimatedSensor(SensorType.GRAVITY, { interval: INTERVAL_MS });

  useEffect(() => {
    let stop = () => {};
    function followAccelerometer(): void {
      const { x, y, z } = sensor.get();
      const isMissing = x === 0 && y === 0 && z === 0;
      const accelerometer = isMissing && requireOptionalNativeModule<Accelerometer>('ExponentAccelerometer');
      if (!accelerometer) return;
      accelerometer.setUpdateInterval(INTERVAL_MS);
      const subscription = accelerometer.addListener('accelerometerDidUpdate', (force) => {
        sensor.set({ ...NONE, ...gravityFrom(force, sensor.get()) });
      });
      stop = () => {
        subscription.remove();
        // The library keeps its value for the next time, when it must count as missing again.
        sensor.set(NONE);
      };
    }
    const timer = setTimeout(followAccelerometer, PATIENCE_MS);
    return () => {
      clearTimeout(timer);
      stop();
    };
  }, [sensor]);
  return sensor;
};
