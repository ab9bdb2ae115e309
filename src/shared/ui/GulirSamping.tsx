import { useRef, type RefObject } from 'react';
import { ScrollView, StyleSheet, type ScrollViewProps } from 'react-native';

import { useSidewaysWheel } from '@/platform/wheel';

interface GulirSampingProps extends Omit<ScrollViewProps, 'horizontal'> {
  ref?: RefObject<ScrollView | null>;
}

/** A row that is wider than the screen: chips, small photos, a chart. With a mouse, its wheel reaches the end. */
export function GulirSamping({ ref, style, ...gulir }: GulirSampingProps) {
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
      style={[gaya.ruang, style]}
    />
  );
}

/** A chip is 36 points high and its target 48. A scroll view takes no touches beyond its edges, so it reaches that far itself. */
const RUANG_SENTUH = 6;

const gaya = StyleSheet.create({ ruang: { marginVertical: -RUANG_SENTUH, paddingVertical: RUANG_SENTUH } });
