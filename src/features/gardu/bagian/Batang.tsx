import { StyleSheet, View } from 'react-native';

import { useWarna } from '@/shared/ui/tema';
import { radius } from '@/shared/ui/token';

/** A thin bar beside a figure that is also written out. */
export function Batang({ persen, warna }: { persen: number; warna: string }) {
  return (
    <View aria-hidden style={[gaya.jalur, { backgroundColor: useWarna().garisHalus }]}>
      <View style={[gaya.jalur, { width: `${persen}%`, backgroundColor: warna }]} />
    </View>
  );
}

const gaya = StyleSheet.create({ jalur: { height: 6, borderRadius: radius.full } });
