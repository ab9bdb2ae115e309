/*
 * Fits the camera's picture into the room it is given and stacks the layers over it. From the
 * bottom up these are the picture, a transparent view that catches the gestures, the exposure
 * pill, the caller's children and the focus ring. The gesture view covers exactly the picture's
 * box, so the point of a tap and the ring drawn by `gayaFokus` share one set of coordinates. Zoom
 * and exposure belong to the caller, and useGerakanBidik reports changes to them.
 */
import Sun from 'lucide-react-native/icons/sun';
import { useState, type ReactNode } from 'react';
import { StyleSheet, View, type LayoutChangeEvent } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated from 'react-native-reanimated';

import { SISI_PANJANG, SISI_PENDEK } from '@/shared/media/rencana-foto';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';

import { WARNA_KAMERA } from '../warna';
import { SISI_FOKUS, useGerakanBidik, type OpsiGerakan } from './use-gerakan-bidik';

/**
 * Width over height of the upright picture.
 */
const RASIO = SISI_PENDEK / SISI_PANJANG;

interface KotakBidikProps extends OpsiGerakan {
  /** The camera's picture. */
  permukaan: ReactNode;
  /** Drawn over it. Touches that miss their buttons reach the picture. */
  children: ReactNode;
}

/** The picture in the photo's own shape, as large as the room allows. Pinch to zoom, drag to expose, tap to focus. */
export function KotakBidik({ permukaan, children, ...opsi }: KotakBidikProps) {
  // Zero until the first layout, so the box has no size before the room is measured.
  const [lebar, setLebar] = useState(0);
  const { gerakan, gayaFokus } = useGerakanBidik(opsi);
  // The width is limited by the room's width or by its height, whichever is tighter. If the ratio
  // were 3/4, a room of 360 by 600 would give min(360, 450) = 360 wide and 480 high; one of 360 by
  // 400 would give 300 by 400.
  const ukur = ({ nativeEvent: { layout } }: LayoutChangeEvent) =>
    setLebar(Math.floor(Math.min(layout.width, layout.height * RASIO)));

  return (
    <View style={gaya.ruang} onLayout={ukur}>
      <View style={[gaya.kotak, { width: lebar, height: lebar / RASIO }]}>
        {permukaan}
        <GestureDetector gesture={gerakan}>
          <View role="img" aria-label="Jendela bidik" collapsable={false} style={StyleSheet.absoluteFill} />
        </GestureDetector>
        {opsi.rentangEksposur && opsi.eksposur !== 0 && <PilEksposur eksposur={opsi.eksposur} />}
        {children}
        <Animated.View style={[gaya.fokus, gayaFokus]} />
      </View>
    </View>
  );
}

/**
 * Shows the sign on both sides of zero: 0.5 becomes "+0.5" and -1 becomes "-1.0".
 */
function PilEksposur({ eksposur }: { eksposur: number }) {
  return (
    <View style={gaya.eksposur}>
      <Sun size={14} color={WARNA_KAMERA.aktif} />
      <Text style={gaya.teksEksposur}>{`${eksposur > 0 ? '+' : ''}${eksposur.toFixed(1)}`}</Text>
    </View>
  );
}

const gaya = StyleSheet.create({
  ruang: { flex: 1, alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  kotak: { position: 'absolute', overflow: 'hidden' },
  fokus: {
    position: 'absolute',
    width: SISI_FOKUS,
    height: SISI_FOKUS,
    borderWidth: 2,
    borderRadius: radius.md,
    borderColor: WARNA_KAMERA.aktif,
    pointerEvents: 'none',
  },
  eksposur: {
    position: 'absolute',
    top: spacing.lg,
    alignSelf: 'center',
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.lg,
    paddingVertical: spacing.xs,
    borderRadius: radius.full,
    backgroundColor: WARNA_KAMERA.pil,
    pointerEvents: 'none',
  },
  teksEksposur: { fontSize: 13, fontWeight: '700', fontVariant: ['tabular-nums'], color: WARNA_KAMERA.aktif },
});
