import type { RefObject } from 'react';

/** Lets a mouse's wheel scroll a row sideways. On a phone a finger does that, and there is no wheel. */
export type UseSidewaysWheel = (row: RefObject<object | null>) => void;
