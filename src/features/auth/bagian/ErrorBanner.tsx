/*
 * Shows an error message in a tinted box that screen readers take as one element and announce at
 * once, interrupting other speech.
 */
import CircleAlert from 'lucide-react-native/icons/circle-alert';
import { StyleSheet, View } from 'react-native';

import { PALET_TERANG as warna } from '@/shared/ui/palet';
import { Text } from '@/shared/ui/Text';

export function ErrorBanner({ message }: { message: string }) {
  return (
    <View style={gaya.kotak} accessible accessibilityRole="alert" accessibilityLiveRegion="assertive">
      <CircleAlert size={15} color={warna.bahaya} style={gaya.ikon} />
      <Text style={gaya.pesan}>{message}</Text>
    </View>
  );
}

/**
 * The colours are taken from the light palette when the module loads, so the box looks the same in
 * a dark theme. The text has flex 1 so that a long message wraps beside the icon.
 */
const gaya = StyleSheet.create({
  kotak: {
    flexDirection: 'row',
    gap: 8,
    paddingVertical: 10,
    paddingHorizontal: 12,
    borderRadius: 10,
    borderLeftWidth: 3,
    borderLeftColor: warna.bahaya,
    backgroundColor: warna.bahayaTint,
  },
  ikon: { marginTop: 1.5 },
  pesan: { flex: 1, fontSize: 12, lineHeight: 18, fontWeight: '500', color: warna.bahayaTeks },
});
