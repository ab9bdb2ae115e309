import { createStore, type StoreApi } from 'zustand/vanilla';

import type { Facing } from '@/platform/camera/types';

/** What the user has set in the camera. */
export interface Setelan {
  facing: Facing;
  flash: 'on' | 'off';
  /** The position on the zoom curve, from 0 to 1. */
  zoom: number;
  /** In EV. */
  eksposur: number;
  level: boolean;
  /** The user chose to shoot in spite of a weak position, and is not asked again. */
  gpsDikonfirmasi: boolean;
}

export type SimpananSetelan = StoreApi<Setelan>;

export const buatSetelan = (): SimpananSetelan =>
  createStore<Setelan>(() => ({
    facing: 'back',
    flash: 'off',
    zoom: 0,
    eksposur: 0,
    level: false,
    gpsDikonfirmasi: false,
  }));
