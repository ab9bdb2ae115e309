import type { Ref } from 'react';

import type { Facing, Shot } from '@/platform/camera/types';

export interface PeganganKamera {
  ambilFoto(): Promise<Shot>;
  /** A quick picture to read a meter from. The caller removes the file. */
  ambilBingkaiOcr(): Promise<string>;
  /** At a point of the view. A camera that can't leaves its focus as it is. */
  fokusKe(x?: number, y?: number): void;
}

export interface KemampuanKamera {
  zoomMaks: number;
  /** In EV; null when the exposure can't be changed. */
  eksposur: { min: number; max: number } | null;
}

/** The live picture of either camera. It fills its parent. */
export interface PermukaanKamera {
  ref?: Ref<PeganganKamera>;
  facing: Facing;
  /** Lights the torch, and fires the flash at a photo, but never at a meter's display. */
  flash: 'on' | 'off';
  modeOcr: boolean;
  /** The position on the zoom curve, from 0 to 1. */
  zoom: number;
  /** The camera doesn't run. */
  onGagal: (gagal: unknown) => void;
}
