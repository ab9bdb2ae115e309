import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';

/** While the map renderer is fetched, which happens once. */
export function PetaDimuat() {
  const { aksen } = useWarna();
  return (
    <View style={gaya.tengah}>
      <ActivityIndicator size="large" color={aksen} />
    </View>
  );
}

/** In a browser that couldn't fetch the renderer. The phone has it. */
export function PetaTakTermuat() {
  const { redup } = useWarna();
  return (
    <View style={gaya.tengah}>
      <Text style={[gaya.teks, { color: redup }]}>Peta gagal dimuat. Muat ulang halaman ini saat ada sinyal.</Text>
    </View>
  );
}

const gaya = StyleSheet.create({
  tengah: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 32 },
  teks: { textAlign: 'center', fontSize: 14, lineHeight: 20 },
});
