import { StyleSheet, type StyleProp, type ViewStyle } from 'react-native';

import { Lencana } from './Chip';
import { useWarna } from './tema';
import { MERAH_HITUNGAN, PUTIH } from './warna';

interface HitunganProps {
  jumlah: number;
  warna?: string;
  tinggi?: number;
  style?: StyleProp<ViewStyle>;
}

/** A count on the corner of an icon. Screen readers skip it, because the button's label has the number. */
export function Hitungan({ jumlah, warna = MERAH_HITUNGAN, tinggi = 18, style }: HitunganProps) {
  const { permukaan } = useWarna();
  if (jumlah <= 0) return null;
  return (
    <Lencana
      aria-hidden
      label={jumlah > 99 ? '99+' : `${jumlah}`}
      warna={PUTIH}
      style={[gaya.pil, { minWidth: tinggi, height: tinggi, backgroundColor: warna, borderColor: permukaan }, style]}
      gayaLabel={[gaya.angka, { fontSize: tinggi / 2 + 1 }]}
    />
  );
}

const gaya = StyleSheet.create({
  pil: { paddingHorizontal: 3, paddingVertical: 0, borderWidth: 1.5, pointerEvents: 'none' },
  angka: { flexShrink: 0, lineHeight: 12, fontWeight: '800' },
});
