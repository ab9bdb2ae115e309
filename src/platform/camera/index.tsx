import { Camera, CameraView as NativeCamera, type CameraPictureOptions } from 'expo-camera';
import { useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from 'react';
import { Linking, StyleSheet } from 'react-native';

import { useIsInFront } from '../app-state/use-is-in-front';
import { createStartGate } from './start-gate';
import type { CameraAccess, CameraViewProps, Shot } from './types';

export const cameraAccess: CameraAccess = {
  prepare: () => {},
  // The library takes a dialog that was closed by a tap beside it for a refusal for good. Only another question tells.
  permission: async () => ({ granted: (await Camera.getCameraPermissionsAsync()).granted, canAskAgain: true }),
  askPermission: () => Camera.requestCameraPermissionsAsync(),
  openSettings: () => Linking.openSettings(),
};

const SETTINGS: Record<'photo' | 'quick', CameraPictureOptions> = {
  photo: { quality: 1, exif: true, skipProcessing: false, shutterSound: false },
  quick: { quality: 0.6, exif: false, skipProcessing: true, shutterSound: false },
};

/** Cheap phones need some seconds to open a camera. */
const PATIENCE_MS = 10_000;

export function CameraView({ ref, torch, onReady, onFailure, zoomFactor: _, ...settings }: CameraViewProps) {
  const { facing, pictureSize } = settings;
  const camera = useRef<NativeCamera>(null);
  const [gate] = useState(createStartGate);
  useEffect(() => () => gate.abandon(), [gate]);
  // The library says nothing when another app holds the camera, and the picture stays black.
  const [hasOpened, setOpened] = useState(false);
  const isOpening = useIsInFront() && !hasOpened;
  const giveUp = useEffectEvent(() => onFailure(new Error('The camera did not open.')));
  useEffect(() => {
    if (!isOpening) return;
    const timer = setTimeout(() => giveUp(), PATIENCE_MS);
    return () => clearTimeout(timer);
    // Each lens has its own time: when the front one fails, the back one is tried.
  }, [isOpening, facing]);

  const size = useRef(pictureSize);
  useEffect(() => void (size.current = pictureSize), [pictureSize]);

  useImperativeHandle(
    ref,
    () => ({
      pictureSizes: async () => (await camera.current?.getAvailablePictureSizesAsync()) ?? [],
      async takePicture(kind) {
        // The library never answers a shot that comes before the camera has opened.
        await gate.pass();
        const shoot = () => camera.current?.takePictureAsync(SETTINGS[kind]);
        const before = size.current;
        const picture = await shoot()?.catch((failure: unknown) => {
          // For another size the camera is opened anew, which drops the shot under way.
          if (size.current === before) throw failure;
          return shoot();
        });
        return picture?.uri ? { uri: picture.uri, exif: (picture.exif as Shot['exif'] | undefined) ?? null } : null;
      },
    }),
    [gate],
  );
  return (
    <NativeCamera
      ref={camera}
      style={StyleSheet.absoluteFill}
      {...settings}
      enableTorch={torch}
      // It then focuses by itself all the time. "On" would focus once, and on the top left corner.
      autofocus="off"
      ratio="4:3"
      // The library would flash the screen white for each picture, also for every frame of a meter.
      animateShutter={false}
      onCameraReady={() => {
        setOpened(true);
        gate.open();
        onReady();
      }}
      onMountError={({ message }) => onFailure(new Error(message))}
    />
  );
}
