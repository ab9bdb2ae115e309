import { type ReactNode, useCallback, useMemo, useRef, useState } from 'react';
import { type ColorValue, type LayoutChangeEvent, type ScrollView, StyleSheet, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';

import { useListTouch, useSheetElement } from '@/platform/sheet';

import { useWarna } from '../tema';
import { useTepiBawah } from '../tepi-bawah';
import { Grabber } from './Grabber';
import { KonteksSheet } from './konteks-sheet';
import { BATAS_GESER, type DragToClose, KAIN_BAWAH } from './tarikan';
import type { GerakSheet } from './use-gerak-sheet';
import { useGeserBersama } from './use-geser-bersama';
import { useTarikan } from './use-tarikan';

export interface GayaLembar {
  children?: ReactNode;
  maxHeightPct?: `${number}%`;
  showGrabber?: boolean;
  /** At least this much space under the content; the phone's own lower edge may need more. */
  paddingBottom?: number;
  borderRadius?: number;
  backgroundColor?: ColorValue;
  /** Where a downward drag closes the sheet. */
  dragToClose?: DragToClose;
}

interface LembarProps extends GayaLembar {
  gerak: GerakSheet;
  /** While it slides out it takes no taps, or a double tap would choose twice. */
  menutup: boolean;
  onLayout: (event: LayoutChangeEvent) => void;
}

/** The sheet itself, without what lies behind it. */
export function Lembar({
  children,
  maxHeightPct = '92%',
  showGrabber = true,
  paddingBottom = 16,
  borderRadius = 24,
  backgroundColor,
  dragToClose = 'grabber',
  gerak: { sheetY, diam, setDiam, sampai, tutupDariGesture },
  menutup,
  onLayout,
}: LembarProps) {
  const palet = useWarna();
  const jarakBawah = Math.max(useTepiBawah(), paddingBottom);
  const diManaSaja = dragToClose === 'anywhere';

  const [gulir, setGulir] = useState<ScrollView | null>(null);
  const scrollY = useSharedValue(0);
  const { pan, tarikan } = useTarikan({ dragToClose, sheetY, scrollY, setDiam, onTutup: tutupDariGesture });
  const native = useGeserBersama(pan, 'gulir-sheet');
  const geser = useAnimatedStyle(() => ({ transform: [{ translateY: sheetY.get() }] }));

  const kotak = useRef<View>(null);
  useSheetElement(kotak, BATAS_GESER);
  useListTouch(gulir, tarikan, BATAS_GESER);

  const daftarGulir = useCallback(
    (baru: ScrollView | null) => {
      setGulir(baru);
      return () => {
        setGulir((kini) => (kini === baru ? null : kini));
        scrollY.set(0);
      };
    },
    [scrollY],
  );
  const konteks = useMemo(
    () => ({ native, scrollY, jarakBawah, daftarGulir }),
    [native, scrollY, jarakBawah, daftarGulir],
  );

  const lembar = (
    <Animated.View
      ref={kotak}
      tabIndex={-1}
      onLayout={onLayout}
      style={[
        gaya.lembar,
        {
          maxHeight: maxHeightPct,
          borderTopLeftRadius: borderRadius,
          borderTopRightRadius: borderRadius,
          backgroundColor: backgroundColor ?? palet.permukaan,
        },
        diam ? gaya.terbuka : geser,
        menutup && gaya.menutup,
      ]}
    >
      <View style={[gaya.isi, { paddingBottom: diManaSaja && gulir ? 0 : jarakBawah }]}>
        {showGrabber && <Grabber pan={diManaSaja ? null : pan} />}
        {children}
      </View>
      {/* Takes a second tap on what opened the sheet. Android would leave out a view that shows nothing. */}
      {!sampai && <View collapsable={false} style={StyleSheet.absoluteFill} />}
    </Animated.View>
  );
  if (!diManaSaja) return lembar;
  return (
    <KonteksSheet value={konteks}>
      <GestureDetector gesture={pan}>{lembar}</GestureDetector>
    </KonteksSheet>
  );
}

const gaya = StyleSheet.create({
  lembar: { paddingBottom: KAIN_BAWAH, marginBottom: -KAIN_BAWAH, elevation: 12 },
  terbuka: { transform: [{ translateY: 0 }] },
  menutup: { pointerEvents: 'none' },
  isi: { flexShrink: 1 },
});
