import { Camera, CameraView as NativeCamera, type CameraPictureOptions } from 'expo-camera';
import { useImperativeHandle, useRef } from 'react';
import { Linking, StyleSheet } from 'react-native';

import type { CameraAccess, CameraViewProps, Shot } from './types';

export const cameraAccess: CameraAccess = {
  prepare: () => {},
  permission: () => Camera.getCameraPermissionsAsync(),
  askPermission: () => Camera.requestCameraPermissionsAsync(),
  openSettings: () => Linking.openSettings(),
};

const SETTINGS: Record<'photo' | 'quick', CameraPictureOptions> = {
  photo: { quality: 1, exif: true, skipProcessing: false, shutterSound: false },
  quick: { quality: 0.6, exif: false, skipProcessing: true, shutterSound: false },
};

export function CameraView({ ref, torch, onReady, onFailure, zoomFactor: _, ...settings }: CameraViewProps) {
  const camera = useRef<NativeCamera>(null);
  useImperativeHandle(
    ref,
    () => ({
      pictureSizes: async () => (await camera.current?.getAvailablePictureSizesAsync()) ?? [],
      async takePicture(kind) {
        const picture = await camera.current?.takePictureAsync(SETTINGS[kind]);
        return picture?.uri ? { uri: picture.uri, exif: (picture.exif as Shot['exif'] | undefined) ?? null } : null;
      },
    }),
    [],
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
      onCameraReady={onReady}
      onMountError={({ message }) => onFailure(new Error(message))}
    />
  );
}
