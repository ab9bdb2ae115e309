import { useEffect, useImperativeHandle } from 'react';

import { createTestJpeg } from '@/testing/jpeg';

import { files } from '../files/index.node';
import { createFaults } from '../test-faults';
import type { FastDevice, FastViewProps, LoadFastCamera } from './types';

/** The phone's side. A test that wants this camera gives it a device, and reports the start through `shown`. */
export const fastLens = {
  isInstalled: false,
  device: undefined as FastDevice | undefined,
  shown: null as FastViewProps | null,
};

/** Matched against "capture". */
export const fastCameraFaults = createFaults();

function View(props: FastViewProps) {
  useEffect(() => {
    fastLens.shown = props;
    return () => void (fastLens.shown = null);
  });
  useImperativeHandle(props.ref, () => ({
    async capture(uri) {
      await fastCameraFaults.check('capture');
      await files.writeBytes(uri, createTestJpeg(props.resolution, uri));
    },
    focus: () => Promise.resolve(),
  }));
  return null;
}

export const loadFastCamera: LoadFastCamera = () => {
  if (!fastLens.isInstalled) throw new Error('Not installed.');
  return { useDevice: () => fastLens.device, View };
};
