import { act, render, screen } from '@testing-library/react-native';
import { Camera, type CameraViewProps } from 'react-native-vision-camera';

import { fastCamera } from './library';

jest.mock('react-native-vision-camera', () => {
  // As Android reports it: the exposure in steps, here of a sixth of an EV.
  const device = { minZoom: 1, maxZoom: 8, supportsExposureBias: true, minExposureBias: -12, maxExposureBias: 12 };
  const output = {};
  return { Camera: () => null, useCameraDevice: () => device, usePhotoOutput: () => output };
});

const SETTINGS = { resolution: { width: 1200, height: 1600 }, quality: 1, priority: 'quality' } as const;
const onStarted = jest.fn();

function Viewfinder() {
  const device = fastCamera.useDevice('back')!;
  const controls = { zoom: 2, exposure: 0.5, torch: 'on' } as const;
  return <fastCamera.View {...{ ...SETTINGS, ...controls, device, onStarted }} onError={() => {}} />;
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
