import type { DimensionValue, StyleProp, ViewStyle } from 'react-native';
import Animated from 'react-native-reanimated';

import { useGerakDikurangi } from '@/shared/ui/gerak';
import { useWarna } from '@/shared/ui/tema';

export interface SkeletonProps {
  width?: DimensionValue;
  height?: number;
  radius?: number;
  style?: StyleProp<ViewStyle>;
}

function denyut(redup: number, terang: number) {
  return {
    diam: { opacity: redup },
    gerak: {
      animationName: { from: { opacity: redup }, to: { opacity: terang } },
      animationDuration: 800,
      animationDirection: 'alternate',
      animationIterationCount: 'infinite',
      animationTimingFunction: 'ease-in-out',
    } as const,
  };
}

const DI_KARTU = denyut(0.4, 1);
const DI_AKSEN = denyut(0.3, 0.7);

/** A pulsing bar in the place of something that is loading. */
export function Skeleton(props: SkeletonProps) {
  return <Batang radius={6} {...props} warna={useWarna().garis} irama={DI_KARTU} />;
}

/** The same on a surface filled with the accent. */
export function SkeletonOnBlue(props: SkeletonProps) {
  return <Batang radius={4} {...props} warna={useWarna().teksDiAksen} irama={DI_AKSEN} />;
}

function Batang(props: SkeletonProps & { warna: string; irama: typeof DI_KARTU }) {
  const { width = '100%', height = 12, radius, style, warna, irama } = props;
  const gerakDikurangi = useGerakDikurangi();
  const bentuk = { width, height, borderRadius: radius, backgroundColor: warna };
  return <Animated.View style={[bentuk, irama.diam, !gerakDikurangi && irama.gerak, style]} />;
}
