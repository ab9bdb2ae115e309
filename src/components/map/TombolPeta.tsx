import type { ViewStyle } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { TombolIkon, type TombolIkonProps } from '@/shared/ui/Tombol';
import { BAYANGAN_MENGAMBANG } from '@/shared/ui/warna';

/** A round button that floats over a map. On a dark map only its edge sets it off. */
export function TombolPeta({ style, ...tombol }: TombolIkonProps) {
  return <TombolIkon nada="aksen" style={[gayaTombol(useWarna()), style]} {...tombol} />;
}

const gayaTombol = buatGaya((palet): ViewStyle => ({
  borderWidth: 1,
  borderColor: palet.gelap ? palet.pudar : palet.garis,
  backgroundColor: palet.gelap ? palet.garis : palet.permukaan,
  boxShadow: BAYANGAN_MENGAMBANG,
}));
