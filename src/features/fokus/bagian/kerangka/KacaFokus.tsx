import { StyleSheet, View, type ViewProps } from 'react-native';

import { GlassBg, GlassEdge, RADIUS_MENGAMBANG } from '@/shared/ui/kaca';

import { BAYANGAN_FOKUS } from '../../warna';

/** A pane of glass that floats over the focus map. */
export function KacaFokus({ style, children, ...view }: ViewProps) {
  return (
    <View style={[gaya.kaca, style]} {...view}>
      <GlassBg radius={RADIUS_MENGAMBANG} />
      <GlassEdge radius={RADIUS_MENGAMBANG} />
      {children}
    </View>
  );
}

const gaya = StyleSheet.create({
  kaca: { borderRadius: RADIUS_MENGAMBANG, boxShadow: BAYANGAN_FOKUS },
});
