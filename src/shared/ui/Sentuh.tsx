import { NavigationContext } from 'expo-router/react-navigation';
import { use, useLayoutEffect, useRef, type ComponentPropsWithRef } from 'react';
import { Pressable, StyleSheet, type DimensionValue, type StyleProp, type ViewStyle } from 'react-native';

import { selectionProps } from '@/platform/selection';

import { ingatKetukan, tahanSisaKetukan } from './SisaKetukan';
import { TARGET_SENTUH } from './token';

export interface SentuhProps extends Omit<ComponentPropsWithRef<typeof Pressable>, 'style'> {
  style?: StyleProp<ViewStyle>;
  /** How it looks under the finger, instead of a little paler. */
  gayaDitekan?: StyleProp<ViewStyle>;
  /** How it looks while disabled, instead of half as strong. */
  gayaMati?: StyleProp<ViewStyle>;
  /** Its work is under way: it takes no further taps, and keeps its look. */
  sibuk?: boolean;
}

/**
 * A screen still takes taps while the next one covers it. So a double tap would open that one twice, or go back twice.
 * Later taps count again: a sheet may outlive its screen, and must be closed.
 */
const LEAVING_MS = 2000;

/** What goes within this time after a tap on it goes because of that. A slow phone draws a long form for as long. */
const GONE_MS = 1000;

/** When a button was last tapped, by `performance.now`. */
let tapAt = -Infinity;

/** How far a side must reach beyond what is drawn. A least width of 0 says nothing of that: it only lets a cell shrink. */
function tambahan(ukuran: DimensionValue | undefined): number {
  return typeof ukuran === 'number' && ukuran > 0 ? Math.max(0, (TARGET_SENTUH - ukuran) / 2) : 0;
}

/**
 * The base of everything that can be tapped. It is a button unless `role` says otherwise, and at least 48 points high.
 * Where the style names a smaller height or width, it is drawn that small and the target reaches beyond its edges.
 */
export function Sentuh(props: SentuhProps) {
  const { style, gayaDitekan, gayaMati, sibuk = false, disabled, role = 'button', onPress, ...sisa } = props;
  const { 'aria-selected': terpilih, ...lainnya } = sisa;
  const { height, minHeight, width, minWidth } = StyleSheet.flatten(style) ?? {};
  const tinggi = height ?? minHeight;
  const tegak = tambahan(tinggi);
  const datar = tambahan(width ?? minWidth);
  const layar = use(NavigationContext);
  const tappedAt = useRef<number>(null);
  // Something else moves into its place, such as the priority of a finding when the hits of a search go. A second tap would change that.
  useLayoutEffect(
    () => () => {
      if (tappedAt.current === tapAt && performance.now() - tapAt < GONE_MS) tahanSisaKetukan();
    },
    [],
  );
  return (
    <Pressable
      role={role}
      aria-busy={sibuk}
      disabled={disabled || sibuk}
      hitSlop={{ top: tegak, bottom: tegak, left: datar, right: datar }}
      style={({ pressed }) => [
        tinggi === undefined && gaya.target,
        style,
        pressed && (gayaDitekan ?? gaya.ditekan),
        disabled && !sibuk && (gayaMati ?? gaya.mati),
      ]}
      onPress={
        onPress &&
        ((event) => {
          if (layar?.isFocused() === false && performance.now() - tapAt < LEAVING_MS) return undefined;
          tappedAt.current = tapAt = performance.now();
          ingatKetukan(event);
          return onPress(event);
        })
      }
      {...selectionProps(role, terpilih)}
      {...lainnya}
    />
  );
}

const gaya = StyleSheet.create({
  target: { minHeight: TARGET_SENTUH },
  ditekan: { opacity: 0.7 },
  mati: { opacity: 0.45 },
});
