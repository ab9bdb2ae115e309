import type { ReactElement } from 'react';

/** Wraps each screen of a stack. */
export type ScreenLayout = (screen: { children: ReactElement }) => ReactElement;
