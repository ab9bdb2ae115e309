import { StyleSheet, View } from 'react-native';
import Animated, { css } from 'react-native-reanimated';

import { useGerakDikurangi } from '@/shared/ui/gerak';

import { Pin, tinggiPin } from '../Pin';
import { TITIK_PUSAT } from '../warna';

/** The middle of its head stands this far above the point; lifted, 10 pixels higher. */
const TINGGI_KEPALA = 16.7;
const UKURAN = TINGGI_KEPALA * Math.SQRT2;

interface PinPusatProps {
  /** While the map moves. */
  terangkat: boolean;
  warna?: string;
}

/** Stands with its tip on the middle of the map below it. */
export function PinPusat({ terangkat, warna }: PinPusatProps) {
  const gerakDikurangi = useGerakDikurangi();
  return (
    <View style={gaya.lapisan}>
      {terangkat && <View style={gaya.pusat} />}
      <Animated.View style={[gaya.pin, !gerakDikurangi && gaya.bergerak, terangkat && gaya.terangkat]}>
        <Pin ukuran={UKURAN} warna={warna} />
      </Animated.View>
    </View>
  );
}

const gaya = css.create({
  lapisan: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
  pusat: {
    position: 'absolute',
    width: 6,
    height: 6,
    borderRadius: 3,
    backgroundColor: TITIK_PUSAT.isi,
    boxShadow: `0 0 0 1px ${TITIK_PUSAT.tepi}`,
  },
  // A margin as high as the pin puts its tip in the middle of the map.
  pin: { marginBottom: tinggiPin(UKURAN), transform: [{ translateY: 0 }] },
  bergerak: { transitionProperty: 'transform', transitionDuration: 140, transitionTimingFunction: 'ease-out' },
  terangkat: { transform: [{ translateY: -10 }] },
});
