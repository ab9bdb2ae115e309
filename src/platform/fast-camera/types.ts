import type { ReactNode, Ref } from 'react';

import type { Facing } from '../camera/types';
import type { ImageSize } from '../image-editor/types';

export interface FastDevice {
  /** Factors. */
  minZoom: number;
  maxZoom: number;
  supportsExposureBias: boolean;
  /** In EV. */
  minExposureBias: number;
  maxExposureBias: number;
  hasTorch: boolean;
  hasFlash: boolean;
  /** May throw. */
  getSupportedResolutions(kind: 'photo'): ImageSize[];
}

export interface FastHandle {
  /**
   * Saves a JPEG under a "file://" address of the cache, without a sound, upright for a phone that is held upright. Waits
   * until the camera runs, and rejects when it's closed before that.
   */
  capture(uri: string, flash: 'on' | 'off'): Promise<void>;
  /** At a point of the view; null lets the camera choose again. */
  focus(point: { x: number; y: number } | null): Promise<void>;
}

export interface FastViewProps {
  ref?: Ref<FastHandle>;
  device: FastDevice;
  /** Each new object starts the camera anew. */
  resolution: ImageSize;
  /** From 0 to 1. */
  quality: number;
  priority: 'balanced' | 'quality';
  zoom: number;
  /** Left out for a device that has none. */
  exposure?: number;
  torch?: 'on' | 'off';
  onStarted: () => void;
  onError: (failure: Error) => void;
}

/** A camera with more controls than the platform's own. Only some phones run it, and no browser. */
export interface FastCamera {
  /** Undefined while it is looked for, and when the phone has none. */
  useDevice: (facing: Facing) => FastDevice | undefined;
  /** Fills its parent. */
  View: (props: FastViewProps) => ReactNode;
}

/** Throws when it can't be had. */
export type LoadFastCamera = () => FastCamera;
