import { act, render, screen } from '@testing-library/react-native';
import { CameraView as NativeCamera, type CameraViewProps as NativeProps } from 'expo-camera';
import { createRef } from 'react';

import type * as Phone from './index';
import type { CameraHandle } from './types';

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
const viewfinder = (pictureSize: string) => (
  <CameraView
    ref={camera}
    facing="back"
    flash="off"
    torch={false}
    zoom={0}
    zoomFactor={1}
    pictureSize={pictureSize}
    onReady={() => {}}
    onFailure={() => {}}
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
