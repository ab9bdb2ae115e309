import { useEffect, useImperativeHandle, useMemo, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import {
  Camera,
  useCameraDevice,
  usePhotoOutput,
  type CameraDevice,
  type CameraPhotoOutput,
  type CameraRef,
} from 'react-native-vision-camera';

import { useIsInFront } from '../app-state/use-is-in-front';
import { createStartGate } from '../camera/start-gate';
import type { Facing } from '../camera/types';
import type { FastCamera, FastDevice, FastViewProps } from './types';

/**
 * The library's types say EV, but on Android it counts exposure in whole steps and doesn't tell their size. Most phones
 * reach this many EV with their last step, so their steps are spread over that range.
 */
const EXPOSURE_RANGE_EV = 2;

interface Device extends FastDevice {
  native: CameraDevice;
  stepsPerEv: number;
}

function describe(native: CameraDevice): Device {
  const { minZoom, maxZoom, hasTorch, hasFlash, supportsExposureBias, minExposureBias, maxExposureBias } = native;
  const stepsPerEv = Math.max(maxExposureBias, -minExposureBias) / EXPOSURE_RANGE_EV || 1;
  return {
    native,
    stepsPerEv,
    minZoom,
    maxZoom,
    hasTorch,
    hasFlash,
    supportsExposureBias,
    minExposureBias: minExposureBias / stepsPerEv,
    maxExposureBias: maxExposureBias / stepsPerEv,
    getSupportedResolutions: (kind) => native.getSupportedResolutions(kind),
  };
}

function useDevice(facing: Facing): FastDevice | undefined {
  const native = useCameraDevice(facing);
  return useMemo(() => native && describe(native), [native]);
}

/** The app turns the photo itself, by how the phone was held. */
function keepUpright(output: CameraPhotoOutput): void {
  output.outputOrientation = 'up';
}

async function takePhoto(output: CameraPhotoOutput, uri: string, flashMode: 'on' | 'off'): Promise<void> {
  keepUpright(output);
  const photo = await output.capturePhoto({ flashMode, enableShutterSound: false }, {});
  try {
    await photo.saveToFileAsync(decodeURIComponent(uri.replace('file://', '')));
  } finally {
    photo.dispose();
  }
}

function View({
  ref,
  device,
  resolution,
  quality,
  priority,
  zoom,
  exposure,
  torch,
  onStarted,
  onError,
}: FastViewProps) {
  const { native, stepsPerEv } = device as Device;
  const camera = useRef<CameraRef>(null);
  const output = usePhotoOutput({
    targetResolution: resolution,
    containerFormat: 'jpeg',
    quality,
    qualityPrioritization: priority,
  });
  const session = useMemo(() => ({ outputs: [output], constraints: [{ resolutionBias: output }] }), [output]);
  useEffect(() => keepUpright(output), [output]);
  const [gate] = useState(createStartGate);
  useEffect(() => () => gate.abandon(), [gate]);

  // By itself the library would keep the camera open behind another app and while the phone is locked, with the torch lit. A
  // first start or a shot that is under way is finished even there, because one that breaks off looks like a broken camera.
  const isSeen = useIsInFront();
  const [isBusy, setBusy] = useState(true);

  useImperativeHandle(
    ref,
    () => ({
      async capture(uri, flashMode) {
        // The library refuses a shot before that, as if the camera were broken.
        await gate.pass();
        setBusy(true);
        await takePhoto(output, uri, flashMode).finally(() => setBusy(false));
      },
      focus: async (point) => (point ? camera.current?.focusTo(point) : camera.current?.resetFocus()),
    }),
    [output, gate],
  );

  // Android refuses zoom, exposure and torch until the camera is open. The library would set them earlier and report
  // the refusal as an error, which looks like a camera that can't start. Each new start also sets them again.
  const [isRunning, setRunning] = useState(false);
  const steps = exposure === undefined ? undefined : Math.round(exposure * stepsPerEv);
  const controls = isRunning && { zoom, exposure: steps, torchMode: torch };

  return (
    <Camera
      ref={camera}
      style={StyleSheet.absoluteFill}
      isActive={isSeen || isBusy}
      device={native}
      {...session}
      {...controls}
      onStarted={() => {
        setRunning(true);
        setBusy(false);
        gate.open();
        onStarted();
      }}
      onStopped={() => {
        setRunning(false);
        gate.close();
      }}
      onError={onError}
      mirrorMode="off"
      orientationSource="custom"
      resizeMode="cover"
    />
  );
}

export const fastCamera: FastCamera = { useDevice, View };
