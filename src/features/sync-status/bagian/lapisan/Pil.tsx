import type { ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import Animated from 'react-native-reanimated';

import { useGerakDikurangi } from '@/shared/ui/gerak';
import type { Ikon } from '@/shared/ui/ikon';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { BAYANGAN_MENGAMBANG } from '@/shared/ui/warna';

import type { WarnaPil } from '../../warna';

export const TINGGI_PIL = 32;

interface PilProps {
  warna: WarnaPil;
  /** It is read out by itself. Not for a count or a share that changes all the time. */
  dibacakan?: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** A floating notice that slides down into its place. Taps pass through it, except those on its buttons. */
export function Pil({ warna, dibacakan = false, style, children }: PilProps) {
  const dasar = { backgroundColor: useWarna().permukaan, borderColor: warna.garis };
  const diam = useGerakDikurangi();
  return (
    // As a prop, because a browser gets an animated view's styles inline, where "box-none" has no effect.
    <Animated.View
      role="status"
      aria-live={dibacakan ? 'polite' : 'off'}
      pointerEvents="box-none"
      style={[gaya.pil, dasar, style, !diam && turun]}
    >
      <View style={[gaya.tint, { backgroundColor: warna.tint }]} />
      {children}
    </Animated.View>
  );
}

interface IsiPilProps {
  Icon: Ikon;
  teks: string;
  warna: string;
  ukuranIkon?: number;
}

export function IsiPil({ Icon, teks, warna, ukuranIkon = 14 }: IsiPilProps) {
  return (
    <View style={gaya.isi}>
      <Icon size={ukuranIkon} color={warna} />
      <Text variant="keterangan" numberOfLines={1} mengecil style={[gaya.teks, { color: warna }]}>
        {teks}
      </Text>
    </View>
  );
}

/** It goes a little past its end, like a spring. */
const turun = {
  animationName: {
    from: { opacity: 0, transform: [{ translateY: -24 }] },
    '70%': { opacity: 1, transform: [{ translateY: 2 }] },
  },
  animationDuration: 320,
  animationTimingFunction: 'ease-out' as const,
};

const gaya = StyleSheet.create({
  pil: {
    flexDirection: 'row',
    alignItems: 'center',
    maxWidth: '100%',
    minHeight: TINGGI_PIL,
    borderRadius: radius.pill,
    borderWidth: 1,
    boxShadow: BAYANGAN_MENGAMBANG,
  },
  tint: { ...StyleSheet.absoluteFill, borderRadius: radius.pill, pointerEvents: 'none' },
  isi: {
    flexShrink: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.lg,
    pointerEvents: 'none',
  },
  teks: { flexShrink: 1, fontWeight: '700', fontVariant: ['tabular-nums'] },
});
