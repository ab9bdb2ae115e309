import { useEffect, useImperativeHandle, useMemo, useRef } from 'react';
import { StyleSheet } from 'react-native';
import {
  Camera,
  useCameraDevice,
  usePhotoOutput,
  type CameraDevice,
  type CameraPhotoOutput,
  type CameraRef,
} from 'react-native-vision-camera';

import type { FastCamera, FastViewProps } from './types';

/** The app turns the photo itself, by how the phone was held. */
function keepUpright(output: CameraPhotoOutput): void {
  output.outputOrientation = 'up';
}

function View({ ref, device, resolution, quality, priority, torch, ...settings }: FastViewProps) {
  const camera = useRef<CameraRef>(null);
  const output = usePhotoOutput({
    targetResolution: resolution,
    containerFormat: 'jpeg',
    quality,
    qualityPrioritization: priority,
  });
  const session = useMemo(() => ({ outputs: [output], constraints: [{ resolutionBias: output }] }), [output]);
  useEffect(() => keepUpright(output), [output]);

  useImperativeHandle(
    ref,
    () => ({
      async capture(uri, flashMode) {
        keepUpright(output);
        const photo = await output.capturePhoto({ flashMode, enableShutterSound: false }, {});
        try {
          await photo.saveToFileAsync(decodeURIComponent(uri.replace('file://', '')));
        } finally {
          photo.dispose();
        }
      },
      focus: async (point) => (point ? camera.current?.focusTo(point) : camera.current?.resetFocus()),
    }),
    [output],
  );

  return (
    <Camera
      ref={camera}
      style={StyleSheet.absoluteFill}
      isActive
      device={device as CameraDevice}
      {...session}
      {...settings}
      torchMode={torch}
      mirrorMode="off"
      orientationSource="custom"
      resizeMode="cover"
    />
  );
}

export const fastCamera: FastCamera = { useDevice: useCameraDevice, View };
