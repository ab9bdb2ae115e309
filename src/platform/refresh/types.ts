import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

/** Given to a scroll view as its `refreshControl`. */
export interface PullToRefreshProps {
  refreshing: boolean;
  onRefresh: () => void;
  /** How far below the scroll view's top the spinner appears. */
  progressViewOffset: number;
  color: string;
  background: string;
  /** The scroll view adds these two: the control is put around it. */
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** Whether the user can pull at all. A mouse can't, and needs a button. */
export type CanPull = () => boolean;
