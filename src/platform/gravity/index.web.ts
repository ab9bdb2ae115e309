import { useEffect } from 'react';
import { useSharedValue } from 'react-native-reanimated';

import type { Gravity, UseGravity } from './types';

const INTERVAL_MS = 100;

export const useGravity: UseGravity = () => {
  const gravity = useSharedValue<Gravity>({ x: 0, y: 0, z: 0 });
  useEffect(() => {
    let last = -Infinity;
    const follow = ({ accelerationIncludingGravity: force, timeStamp }: DeviceMotionEvent) => {
      if (timeStamp - last < INTERVAL_MS) return;
      last = timeStamp;
      // A browser tells the force that holds the phone up, and may have turned the page and the camera's picture along.
      const [x, y, z] = [-(force?.x ?? 0), -(force?.y ?? 0), -(force?.z ?? 0)];
      const turn = (screen.orientation.angle * Math.PI) / 180;
      gravity.set({ x: x * Math.cos(turn) - y * Math.sin(turn), y: x * Math.sin(turn) + y * Math.cos(turn), z });
    };
    addEventListener('devicemotion', follow);
    return () => removeEventListener('devicemotion', follow);
  }, [gravity]);
  return gravity;
};
