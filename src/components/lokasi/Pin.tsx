import { StyleSheet, View } from 'react-native';

import { PUTIH } from '@/shared/ui/warna';

import { WARNA_PIN } from './warna';

interface PinProps {
  /** Across its round head. */
  ukuran?: number;
  warna?: string;
}

/** How far the tip lies below the top of the head. */
export const tinggiPin = (ukuran: number): number => ukuran / 2 + ukuran / Math.SQRT2;

/** How wide the head is at its turned corners; it's drawn in the middle of that. */
export const lebarPin = (ukuran: number): number => ukuran * Math.SQRT2;

export const UKURAN_PIN = 22;

/** A drop that stands on its tip, which touches the middle of its lower edge. */
export function Pin({ ukuran = UKURAN_PIN, warna = WARNA_PIN }: PinProps) {
  return (
    <View style={[gaya.kotak, { width: lebarPin(ukuran), height: tinggiPin(ukuran) }]}>
      <View
        style={[
          gaya.kepala,
          {
            width: ukuran,
            height: ukuran,
            borderRadius: ukuran / 2,
            borderBottomRightRadius: 0,
            backgroundColor: warna,
          },
        ]}
      >
        <View style={gaya.mata} />
      </View>
    </View>
  );
}

const gaya = StyleSheet.create({
  kotak: { alignItems: 'center', pointerEvents: 'none' },
  // The square corner, turned down, is the tip.
  kepala: {
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderColor: PUTIH,
    transform: [{ rotate: '45deg' }],
  },
  mata: { width: 7, height: 7, borderRadius: 3.5, backgroundColor: PUTIH },
});
