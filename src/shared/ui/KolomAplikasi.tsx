import { StyleSheet, useWindowDimensions, View, type ViewProps } from 'react-native';

import { DiAtasKabar } from './ruang-kabar';

/** No phone is wider. In a wide browser window the app stands in the middle at this width. */
const LEBAR_APLIKASI = 480;

/** The width to lay out for. The window may be much wider. */
export function useLebarAplikasi(): number {
  return Math.min(useWindowDimensions().width, LEBAR_APLIKASI);
}

/** The column in which the app stands. A `Modal` covers the whole window, so what it shows needs one of its own. */
export function KolomAplikasi({ style, ...lainnya }: ViewProps) {
  return (
    <DiAtasKabar>
      <View style={[gaya.kolom, style]} {...lainnya} />
    </DiAtasKabar>
  );
}

const gaya = StyleSheet.create({
  kolom: { flex: 1, alignSelf: 'center', width: '100%', maxWidth: LEBAR_APLIKASI, pointerEvents: 'box-none' },
});
