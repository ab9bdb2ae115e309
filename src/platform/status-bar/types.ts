import type { ReactNode } from 'react';

export type StatusBar = (props: {
  /** The colour of the phone's icons. */
  icons: 'light' | 'dark';
  /** That of its own buttons at the lower edge, where the screen is of another shade than at the upper one. */
  buttons?: 'light' | 'dark';
  /** What a browser colours its own bar with. A phone's bar lets the app show through. */
  background?: string;
}) => ReactNode;
