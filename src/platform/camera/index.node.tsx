import { randomUUID } from 'node:crypto';

import { useEffect, useEffectEvent, useImperativeHandle } from 'react';

import { createTestJpeg } from '@/testing/jpeg';

import { files } from '../files/index.node';
import { createFaults } from '../test-faults';
import type { CameraAccess, CameraPermission, CameraViewProps } from './types';

/** The phone's side: tests set the user's answer, and read how the camera is shown. */
export const lens = {
  permission: { granted: true, canAskAgain: true } as CameraPermission,
  /** What the user says when asked. */
  answer: { granted: true, canAskAgain: true } as CameraPermission,
  sizes: ['4000x3000', '2592x1944', '1920x1080'],
  /** Null while no view holds the camera. */
  shown: null as CameraViewProps | null,
};

/** Matched against "open" and "takePicture". */
export const cameraFaults = createFaults();

export const cameraAccess: CameraAccess = {
  prepare: () => {},
  permission: () => Promise.resolve(lens.permission),
  askPermission: () => Promise.resolve((lens.permission = lens.answer)),
  openSettings: () => Promise.resolve(),
};

export function CameraView(props: CameraViewProps) {
  const ready = useEffectEvent(props.onReady);
  const failed = useEffectEvent(props.onFailure);
  useEffect(() => {
    cameraFaults.check('open').then(
      () => ready(),
      (failure: Error) => failed(failure),
    );
  }, [props.facing]);
  useEffect(() => {
    lens.shown = props;
    return () => void (lens.shown = null);
  });
  useImperativeHandle(props.ref, () => ({
    pictureSizes: () => Promise.resolve(lens.sizes),
    async takePicture() {
      await cameraFaults.check('takePicture');
      const [height = 0, width = 0] = props.pictureSize.split('x').map(Number);
      const uri = `${files.cache}Camera/${randomUUID()}.jpg`;
      await files.writeBytes(uri, createTestJpeg({ width, height }, uri));
      return { uri, exif: null };
    },
  }));
  return null;
}
