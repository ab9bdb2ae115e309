import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { useWarna } from './tema';
import { radius } from './token';

interface BilahKemajuanProps {
  /** From 0 to 1. Anything else, such as 0 / 0, is drawn as the nearest end. */
  bagian: number;
  warna?: string;
  /** The style of the track, such as another height or background. */
  style?: StyleProp<ViewStyle>;
}

/** A bar that shows how much of something is done. */
export function BilahKemajuan({ bagian, warna, style }: BilahKemajuanProps) {
  const { aksenIsi, garis } = useWarna();
  const persen = Math.round(Math.min(1, Math.max(0, bagian || 0)) * 100);
  return (
    <View
      role="progressbar"
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={persen}
      style={[gaya.lintasan, { backgroundColor: garis }, style]}
    >
      <View style={[gaya.isi, { width: `${persen}%`, backgroundColor: warna ?? aksenIsi }]} />
    </View>
  );
}

const gaya = StyleSheet.create({
  lintasan: { height: 4, borderRadius: radius.pill, overflow: 'hidden' },
  isi: { height: '100%', borderRadius: radius.pill },
});
