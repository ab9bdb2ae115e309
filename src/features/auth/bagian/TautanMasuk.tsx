import { StyleSheet } from 'react-native';

import { TARGET_SENTUH } from '@/shared/ui/token';
import { Tombol, type TombolProps } from '@/shared/ui/Tombol';

/** A button that looks like a link, for what is done seldom. */
export function TautanMasuk(props: TombolProps) {
  return <Tombol rupa="polos" ukuran="kecil" style={gaya.tautan} {...props} />;
}

const gaya = StyleSheet.create({ tautan: { minHeight: TARGET_SENTUH, paddingHorizontal: 0 } });
