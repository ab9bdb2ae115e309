import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { TombolIkon } from '@/shared/ui/Tombol';

import { gpsLemah, teksGpsLemah } from '../gps';
import { WARNA_KAMERA } from '../warna';

const TINGGI = 36;
/** On a lower screen, the picture needs all the room. */
const LAYAR_TINGGI = 780;

interface PeringatanGpsProps {
  akurasi: number | null | undefined;
  onPerbarui: () => void;
}

/** On a tall screen it keeps its room while the position is good, so that the picture doesn't jump with the signal. */
export function PeringatanGps({ akurasi, onPerbarui }: PeringatanGpsProps) {
  const { height } = useWindowDimensions();
  if (!gpsLemah(akurasi)) return height >= LAYAR_TINGGI && <View style={gaya.tempat} />;
  return (
    <View style={[gaya.tempat, gaya.pita]}>
      <TriangleAlert size={15} color={WARNA_KAMERA.aktif} />
      <Text numberOfLines={2} style={gaya.teks}>
        {teksGpsLemah(akurasi)}
      </Text>
      <TombolIkon
        label="Cari ulang GPS"
        Icon={RefreshCw}
        sisi={TINGGI}
        ukuranIkon={16}
        warna={WARNA_KAMERA.aktif}
        onPress={() => onPerbarui()}
      />
    </View>
  );
}

const gaya = StyleSheet.create({
  tempat: { minHeight: TINGGI },
  pita: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingLeft: spacing.lg,
    borderRadius: radius.lg,
    backgroundColor: WARNA_KAMERA.tintAktif,
  },
  teks: { flex: 1, fontSize: 12, lineHeight: 15, fontWeight: '600', color: WARNA_KAMERA.aktif },
});
