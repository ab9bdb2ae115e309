import { RefreshControl } from 'react-native';

import type { CanPull, PullToRefreshProps } from './types';

export function PullToRefresh({ color, background, ...control }: PullToRefreshProps) {
  return <RefreshControl {...control} colors={[color]} progressBackgroundColor={background} />;
}

export const canPull: CanPull = () => true;
