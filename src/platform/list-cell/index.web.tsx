import { useCallback, useLayoutEffect, useRef } from 'react';
import { View, type LayoutChangeEvent, type ViewProps } from 'react-native';

import type { ListCell } from './types';

/**
 * A browser tells a view's size a moment after it has looked up whom to tell. The list would then hear it for a place that it may
 * no longer have, and throw.
 */
export const LIST_CELL: ListCell = function ListCell({ onLayout, ...cell }: ViewProps) {
  const listener = useRef<ViewProps['onLayout']>(undefined);
  useLayoutEffect(() => {
    listener.current = onLayout;
    return () => void (listener.current = undefined);
  }, [onLayout]);
  const tell = useCallback((event: LayoutChangeEvent) => listener.current?.(event), []);
  return <View {...cell} onLayout={tell} />;
};
