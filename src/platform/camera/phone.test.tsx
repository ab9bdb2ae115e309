import { act, render, screen } from '@testing-library/react-native';
import { CameraView as NativeCamera, type CameraViewProps as NativeProps } from 'expo-camera';
import { createRef } from 'react';

import { setAppState } from '../app-state/index.node';
import type * as Phone from './index';
import type { CameraHandle, Facing } from './types';

const mockShoot = jest.fn();
jest.mock('expo-camera', () => {
  const { Component } = jest.requireActual('react');
  class CameraView extends Component {
    takePictureAsync = mockShoot;
    render = () => null;
  }
  return { CameraView, Camera: {} };
});
const { CameraView } = jest.requireActual<typeof Phone>('./index.tsx');

const camera = createRef<CameraHandle>();
const onFailure = jest.fn();
const viewfinder = (pictureSize: string, facing: Facing = 'back') => (
  <CameraView
    ref={camera}
    facing={facing}
    flash="off"
    torch={false}
    zoom={0}
    zoomFactor={1}
    pictureSize={pictureSize}
    onReady={() => {}}
    onFailure={() => void onFailure()}
  />
);
const opens = () => act(() => (screen.UNSAFE_getByType(NativeCamera).props as NativeProps).onCameraReady!());

beforeEach(() => {
  // Like Android's, it never answers before the camera has opened.
  mockShoot.mockReset().mockReturnValue(new Promise(() => {}));
});

test('a shot waits until the camera has opened, and fails when that never happens', async () => {
  const { unmount } = render(viewfinder('1600x1200'));
  const shot = camera.current!.takePicture('photo');
  await Promise.resolve();
  mockShoot.mockResolvedValue({ uri: 'file:///foto.jpg' });
  opens();
  expect(await shot).toEqual({ uri: 'file:///foto.jpg', exif: null });
  unmount();

  const { unmount: close } = render(viewfinder('1600x1200'));
  const early = camera.current!.takePicture('photo');
  close();
  await expect(early).rejects.toThrow('closed');
});

test('a shot that another size has dropped is taken again, and no other one', async () => {
  const { rerender } = render(viewfinder('1600x1200'));
  opens();
  mockShoot.mockImplementationOnce(() => {
    rerender(viewfinder('4000x3000'));
    return Promise.reject(new Error('Camera is closed.'));
  });
  mockShoot.mockResolvedValueOnce({ uri: 'file:///foto.jpg' });
  expect(await camera.current!.takePicture('photo')).toEqual({ uri: 'file:///foto.jpg', exif: null });

  mockShoot.mockRejectedValueOnce(new Error('The camera is broken.'));
  await expect(camera.current!.takePicture('photo')).rejects.toThrow('broken');
});

test('a camera that never opens, as when another app holds it, counts as failed', () => {
  jest.useFakeTimers();
  const wait = (ms: number) => act(() => jest.advanceTimersByTime(ms));
  const { rerender, unmount } = render(viewfinder('1600x1200'));
  wait(9000);
  // Behind another app it can't open.
  act(() => setAppState('background'));
  wait(60_000);
  act(() => setAppState('active'));
  wait(9000);
  rerender(viewfinder('1600x1200'));
  expect(onFailure).not.toHaveBeenCalled();
  wait(1000);
  expect(onFailure).toHaveBeenCalledTimes(1);
  // The other lens is tried next, and has as much time.
  rerender(viewfinder('1600x1200', 'front'));
  wait(9000);
  expect(onFailure).toHaveBeenCalledTimes(1);
  wait(1000);
  expect(onFailure).toHaveBeenCalledTimes(2);
  unmount();

  render(viewfinder('1600x1200'));
  opens();
  wait(60_000);
  expect(onFailure).toHaveBeenCalledTimes(2);
  jest.useRealTimers();
});
