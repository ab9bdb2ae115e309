import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, View, type ColorValue, type StyleProp, type ViewStyle } from 'react-native';

import { buatGaya } from './gaya';
import { useModeRingan } from './mode-ringan';
import { useWarna } from './tema';

/** Corner radius of what floats over the map and the home screen. */
export const RADIUS_MENGAMBANG = 18;

/** Whether the system draws glass itself. No Android does, so callers draw their own background. */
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

/** Fill, sheen and edge in one. */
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
        colors={[kilau, 'rgba(255, 255, 255, 0)']}
        start={{ x: 0.5, y: 0 }}
        end={{ x: 0.5, y: 0.7 }}
        style={[gaya.lapisan, gaya.kilau, { borderRadius: radius }]}
      />
      <Tepi radius={radius} warna={tepi} />
    </>
  );
}

/** Behind a whole header, status bar included. */
export function KacaHeader() {
  const palet = useWarna();
  const ringan = useModeRingan();
  const { header, garisHeader } = warnaKaca(palet);
  return (
    <View style={[gaya.lapisan, gaya.tembusSentuh, { backgroundColor: ringan ? palet.permukaan : header }]}>
      <View style={[gaya.garisHeader, { backgroundColor: garisHeader }]} />
    </View>
  );
}

interface PropsKacaCair extends Props {
  tint?: ColorValue;
  interaktif?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** The system's own glass, for where `KACA_CAIR` says that there is one. */
export function KacaCair(_props: PropsKacaCair) {
  return null;
}

function Tepi({ radius, warna }: Props & { warna: string }) {
  return <View style={[gaya.lapisan, gaya.tepi, gaya.tembusSentuh, { borderRadius: radius, borderColor: warna }]} />;
}

const warnaKaca = buatGaya(({ gelap, kaca }) =>
  gelap
    ? {
        panel: 'rgba(21, 26, 33, 0.84)',
        panelRingan: kaca,
        kilau: 'rgba(255, 255, 255, 0.09)',
        tepi: 'rgba(255, 255, 255, 0.12)',
        header: 'rgba(21, 26, 33, 0.92)',
        garisHeader: 'rgba(255, 255, 255, 0.10)',
      }
    : {
        panel: 'rgba(255, 255, 255, 0.86)',
        panelRingan: 'rgba(255, 255, 255, 0.96)',
        kilau: 'rgba(255, 255, 255, 0.55)',
        tepi: 'rgba(255, 255, 255, 0.75)',
        header: 'rgba(255, 255, 255, 0.92)',
        garisHeader: 'rgba(15, 23, 42, 0.12)',
      },
);

const gaya = StyleSheet.create({
  lapisan: StyleSheet.absoluteFill,
  tembusSentuh: { pointerEvents: 'none' },
  kilau: { overflow: 'hidden', pointerEvents: 'none' },
  tepi: { borderWidth: 1 },
  garisHeader: { position: 'absolute', left: 0, right: 0, bottom: 0, height: 0.5 },
});
