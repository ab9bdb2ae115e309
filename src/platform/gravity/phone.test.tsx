import { renderHook } from '@testing-library/react-native';

import type { Force } from './accelerometer';
import type * as Phone from './index';

const listeners = new Set<(force: Force) => void>();
const mockAccelerometer = {
  setUpdateInterval: () => {},
  addListener(_event: string, listener: (force: Force) => void) {
    listeners.add(listener);
    return { remove: () => listeners.delete(listener) };
  },
};
jest.mock('expo', () => ({ requireOptionalNativeModule: () => mockAccelerometer }));

let gravity = { x: 0, y: 0, z: 0 };
const mockSensor = { get: () => gravity, set: (next: typeof gravity) => (gravity = next) };
jest.mock('react-native-reanimated', () => ({
  SensorType: { GRAVITY: 3 },
  InterfaceOrientation: { ROTATION_0: 0 },
  useAnimatedSensor: () => ({ sensor: mockSensor }),
}));
const { useGravity } = jest.requireActual<typeof Phone>('./index.ts');

const measure = (x: number, y: number, z: number) => listeners.forEach((tell) => tell({ x, y, z }));

beforeEach(() => jest.useFakeTimers());

test('a phone without a gyroscope knows how it is held, also while the hand trembles', () => {
  for (let opened = 0; opened < 2; opened++) {
    const { unmount } = renderHook(useGravity);
    jest.advanceTimersByTime(300);
    measure(0, 1, 0);
    expect(gravity).toMatchObject({ x: expect.closeTo(0), y: expect.closeTo(-9.81) });
    measure(1.2, 0.8, 0);
    expect(Math.abs(gravity.x)).toBeLessThan(Math.abs(gravity.y) / 2);

    for (let times = 0; times < 20; times++) measure(1, 0, 0);
    expect(gravity).toMatchObject({ x: expect.closeTo(-9.81, 1), y: expect.closeTo(0, 1) });
    unmount();
    expect(listeners.size).toBe(0);
  }
});

test('a phone with a gravity sensor leaves its accelerometer alone', () => {
  gravity = { x: 0, y: -9.8, z: 0 };
  renderHook(useGravity);
  jest.advanceTimersByTime(300);
  expect(listeners.size).toBe(0);
});
