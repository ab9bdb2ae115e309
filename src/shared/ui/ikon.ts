import type { ComponentType } from 'react';

/** An icon as the pieces take it: the component itself, so that the piece decides its size and colour. */
export type Ikon = ComponentType<{ size?: number; color?: string; strokeWidth?: number }>;
