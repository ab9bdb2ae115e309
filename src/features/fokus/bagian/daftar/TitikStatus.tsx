import { StyleSheet, View } from 'react-native';

import { useWarna } from '@/shared/ui/tema';

/** The dot in the place of a photo, coloured like the marker on the map. With `garis` it is a ring. */
export function TitikStatus({ warna, garis = false }: { warna: string; garis?: boolean }) {
  const { permukaan } = useWarna();
  const [borderColor, backgroundColor] = garis ? [warna, permukaan] : [permukaan, warna];
  return <View style={[gaya.titik, { borderColor, backgroundColor }]} />;
}

const gaya = StyleSheet.create({
  titik: { width: 12, height: 12, borderRadius: 6, borderWidth: 2 },
});
