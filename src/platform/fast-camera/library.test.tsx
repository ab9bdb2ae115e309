import { act, render, screen } from '@testing-library/react-native';
import { createRef } from 'react';
import { Camera, type CameraViewProps } from 'react-native-vision-camera';

import { setAppState } from '../app-state/index.node';
import { fastCamera } from './library';
import type { FastHandle } from './types';

const mockSave = jest.fn(() => Promise.resolve());
jest.mock('react-native-vision-camera', () => {
  // As Android reports it: the exposure in steps, here of a sixth of an EV.
  const device = { minZoom: 1, maxZoom: 8, supportsExposureBias: true, minExposureBias: -12, maxExposureBias: 12 };
  const output = { capturePhoto: () => Promise.resolve({ saveToFileAsync: mockSave, dispose: () => {} }) };
  return { Camera: () => null, useCameraDevice: () => device, usePhotoOutput: () => output };
});

const SETTINGS = { resolution: { width: 1200, height: 1600 }, quality: 1, priority: 'quality' } as const;
const onStarted = jest.fn();
const camera = createRef<FastHandle>();

function Viewfinder() {
  const device = fastCamera.useDevice('back')!;
  const controls = { zoom: 2, exposure: 0.5, torch: 'on' } as const;
  return (
    <fastCamera.View
      ref={camera}
      {...SETTINGS}
      {...controls}
      device={device}
      onStarted={onStarted}
      onError={() => {}}
    />
  );
}

test('zoom, exposure and torch reach the library only while the camera runs, the exposure in whole steps', () => {
  render(<Viewfinder />);
  const given = () => screen.UNSAFE_getByType(Camera).props as CameraViewProps;
  const controls = () => [given().zoom, given().exposure, given().torchMode];
  expect(controls()).toEqual([undefined, undefined, undefined]);

  act(() => given().onStarted!());
  expect([controls(), onStarted.mock.calls.length]).toEqual([[2, 3, 'on'], 1]);

  act(() => given().onStopped!());
  expect(controls()).toEqual([undefined, undefined, undefined]);
});

test('a shot waits until the camera runs, also after a break, and fails when it never does', async () => {
  const { unmount } = render(<Viewfinder />);
  const given = () => screen.UNSAFE_getByType(Camera).props as CameraViewProps;
  const shoot = () => camera.current!.capture('file:///foto.jpg', 'off');
  const first = shoot();
  await Promise.resolve();
  expect(mockSave).not.toHaveBeenCalled();
  await act(() => {
    given().onStarted!();
    return first;
  });
  expect(mockSave).toHaveBeenCalledTimes(1);

  act(() => given().onStopped!());
  const second = shoot();
  unmount();
  await expect(second).rejects.toThrow('closed');
});

test('behind another app the camera stops, but not before its first start nor in the middle of a shot', async () => {
  render(<Viewfinder />);
  const given = () => screen.UNSAFE_getByType(Camera).props as CameraViewProps;
  act(() => setAppState('background'));
  expect(given().isActive).toBe(true);
  act(() => given().onStarted!());
  expect(given().isActive).toBe(false);

  act(() => setAppState('active'));
  expect(given().isActive).toBe(true);
  let stored = () => {};
  mockSave.mockReturnValueOnce(new Promise<void>((resolve) => (stored = resolve)));
  let shot = Promise.resolve();
  await act(() => {
    shot = camera.current!.capture('file:///foto.jpg', 'off');
    return Promise.resolve();
  });
  act(() => setAppState('background'));
  expect(given().isActive).toBe(true);
  await act(async () => {
    stored();
    await shot;
  });
  expect(given().isActive).toBe(false);
  act(() => setAppState('active'));
});
