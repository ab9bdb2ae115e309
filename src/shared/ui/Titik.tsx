import { View } from 'react-native';

import { radius } from './token';

/** A dot by whose colour something is known, such as a layer of a map. */
export function Titik({ warna, sisi = 8 }: { warna: string; sisi?: number }) {
  return <View style={{ width: sisi, height: sisi, borderRadius: radius.full, backgroundColor: warna }} />;
}
