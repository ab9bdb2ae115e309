import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, View, type ColorValue, type StyleProp, type ViewStyle } from 'react-native';

import { BLURRED_BACKDROP } from '@/platform/backdrop';

import { buatGaya } from './gaya';
import { useModeRingan } from './mode-ringan';
import { useWarna } from './tema';
import { KACA_GELAP, KACA_TERANG, KILAU_HABIS } from './warna';

/** Corner radius of what floats over the map and the home screen. */
export const RADIUS_MENGAMBANG = 18;

/**
 * Whether the system draws glass itself. No Android does, so callers draw their own background.
 * @public The app itself doesn't call it.
 */
export const KACA_CAIR: boolean = false;

interface Props {
  radius: number;
}

/** The layers below lie behind the content of what floats: place them as its first children. */
export function GlassBg({ radius }: Props) {
  const palet = useWarna();
  const ringan = useModeRingan();
  const { panel, panelRingan } = warnaKaca(palet);
  return <View style={[gaya.lapisan, { borderRadius: radius, backgroundColor: ringan ? panelRingan : panel }]} />;
}

export function GlassEdge({ radius }: Props) {
  return <Tepi radius={radius} warna={warnaKaca(useWarna()).tepi} />;
}

/** The background of a floating bar: fill, sheen and edge. */
export function KacaBilah({ radius }: Props) {
  const palet = useWarna();
  const { panel, kilau, tepi } = warnaKaca(palet);
  if (useModeRingan()) {
    return (
      <>
        <View style={[gaya.lapisan, { borderRadius: radius, backgroundColor: palet.kaca }]} />
        <Tepi radius={radius} warna={palet.kacaTepi} />
      </>
    );
  }
  return (
    <>
      <View style={[gaya.lapisan, { borderRadius: radius, backgroundColor: panel }]} />
      <LinearGradient
        colors={[kilau, KILAU_HABIS]}
        start={{ x: 0.5, y: 0 }}
        end={{ x: 0.5, y: 0.7 }}
        style={[gaya.lapisan, gaya.kilau, { borderRadius: radius }]}
      />
      <Tepi radius={radius} warna={tepi} />
    </>
  );
}

/** The background of a header, status bar included. */
export function KacaHeader() {
  const palet = useWarna();
  const ringan = useModeRingan();
  const { header, garisHeader } = warnaKaca(palet);
  const latar = ringan ? { backgroundColor: palet.permukaan } : { ...BLURRED_BACKDROP, backgroundColor: header };
  return (
    <View style={[gaya.lapisan, gaya.tembusSentuh, latar]}>
      <View style={[gaya.garisHeader, { backgroundColor: garisHeader }]} />
    </View>
  );
}

interface PropsKacaCair extends Props {
  tint?: ColorValue;
  interaktif?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** The system's own glass, for where `KACA_CAIR` says that there is one. @public The app itself doesn't call it. */
export function KacaCair(_props: PropsKacaCair) {
  return null;
}

function Tepi({ radius, warna }: Props & { warna: string }) {
  return <View style={[gaya.lapisan, gaya.tepi, gaya.tembusSentuh, { borderRadius: radius, borderColor: warna }]} />;
}

const warnaKaca = buatGaya(({ gelap, kaca }) => (gelap ? { ...KACA_GELAP, panelRingan: kaca } : KACA_TERANG));

const gaya = StyleSheet.create({
  lapisan: StyleSheet.absoluteFill,
  tembusSentuh: { pointerEvents: 'none' },
  kilau: { overflow: 'hidden', pointerEvents: 'none' },
  tepi: { borderWidth: 1 },
  garisHeader: { position: 'absolute', left: 0, right: 0, bottom: 0, height: 0.5 },
});
