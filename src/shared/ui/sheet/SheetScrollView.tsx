import { useContext, useLayoutEffect, useRef } from 'react';
import { ScrollView, type ScrollViewProps, StyleSheet } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedScrollHandler } from 'react-native-reanimated';

import { type IsiKonteksSheet, KonteksSheet } from './konteks-sheet';

/** For long content of a sheet: scrolling and closing by a drag share one finger. */
export function SheetScrollView(props: ScrollViewProps) {
  const sheet = useContext(KonteksSheet);
  // A field of the screen below may still have the focus. Up to Android 10 the list would take the first tap to close a keyboard that is
  // gone already.
  const gulir: ScrollViewProps = { keyboardShouldPersistTaps: 'handled', ...props };
  return sheet ? <GulirBersama {...gulir} sheet={sheet} /> : <ScrollView {...gulir} />;
}

function GulirBersama({ sheet, contentContainerStyle, ...props }: ScrollViewProps & { sheet: IsiKonteksSheet }) {
  const { native, scrollY, jarakBawah, daftarGulir } = sheet;
  const gulir = useRef<ScrollView>(null);
  const saatBergulir = useAnimatedScrollHandler(({ contentOffset }) => scrollY.set(contentOffset.y));

  useLayoutEffect(() => daftarGulir(gulir.current), [daftarGulir]);

  return (
    <GestureDetector gesture={native}>
      <Animated.ScrollView
        {...props}
        ref={gulir}
        bounces={false}
        overScrollMode="never"
        scrollEventThrottle={16}
        onScroll={saatBergulir}
        contentContainerStyle={[contentContainerStyle, { paddingBottom: bawah(contentContainerStyle) + jarakBawah }]}
      />
    </GestureDetector>
  );
}

function bawah(gayaIsi: ScrollViewProps['contentContainerStyle']): number {
  const { paddingBottom, paddingVertical, padding } = StyleSheet.flatten(gayaIsi) ?? {};
  const jarak = paddingBottom ?? paddingVertical ?? padding;
  return typeof jarak === 'number' ? jarak : 0;
}
