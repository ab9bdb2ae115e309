import { useRef, type RefObject } from 'react';
import { ScrollView, type ScrollViewProps } from 'react-native';

import { useSidewaysWheel } from '@/platform/wheel';

interface GulirSampingProps extends Omit<ScrollViewProps, 'horizontal'> {
  ref?: RefObject<ScrollView | null>;
}

/** A row that is wider than the screen: chips, small photos, a chart. With a mouse, its wheel reaches the end. */
export function GulirSamping({ ref, ...gulir }: GulirSampingProps) {
  const sendiri = useRef<ScrollView>(null);
  const baris = ref ?? sendiri;
  useSidewaysWheel(baris);
  return (
    <ScrollView
      ref={baris}
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      {...gulir}
    />
  );
}
