import { useMemo } from 'react';
import { Gesture } from 'react-native-gesture-handler';
import { type SharedValue, useSharedValue, withSpring } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import type { SheetDrag } from '@/platform/sheet/types';

import { useLajuJari } from '../laju-jari';
import { BATAS_GESER, type DragToClose, PARKIR, posisiTarikan, tarikanMenutup } from './tarikan';

const PEGAS_KEMBALI = { duration: 300, dampingRatio: 0.8 };
const PEGAS_LEMPAR = { duration: 220, dampingRatio: 1, overshootClamping: true };
const LAJU_KEMBALI_MAKS = 3000;

interface Opsi {
  dragToClose: DragToClose;
  sheetY: SharedValue<number>;
  /** How far the list in the sheet is scrolled: until it's at its top, a drag scrolls the list. */
  scrollY: SharedValue<number>;
  setDiam: (diam: boolean) => void;
  onTutup: () => void;
}

/** Lets the sheet follow a drag. All of it runs on the animation thread. */
export function useTarikan({ dragToClose, sheetY, scrollY, setDiam, onTutup }: Opsi) {
  // Where the finger was when the sheet began to follow it.
  const dasarTarik = useSharedValue(0);
  const lajuJari = useLajuJari();

  const tarikan = useMemo((): SheetDrag => {
    const mulai = (geseran: number) => {
      'worklet';
      dasarTarik.set(scrollY.get() > 0 ? geseran : 0);
    };
    const ikuti = (geseran: number) => {
      'worklet';
      if (scrollY.get() > 0) dasarTarik.set(geseran);
      else sheetY.set(posisiTarikan(geseran - dasarTarik.get(), dragToClose));
    };
    const kembali = (velocity: number) => {
      'worklet';
      const pegas = { ...PEGAS_KEMBALI, velocity: Math.max(velocity, -LAJU_KEMBALI_MAKS) };
      sheetY.set(
        withSpring(0, pegas, (selesai) => {
          if (selesai) scheduleOnRN(setDiam, true);
        }),
      );
    };
    const lepas = (geseran: number, lajuJari: number) => {
      'worklet';
      const jarak = scrollY.get() > 0 ? 0 : geseran - dasarTarik.get();
      const laju = jarak > 0 ? lajuJari : 0;
      if (!tarikanMenutup(jarak, laju)) return kembali(laju);
      sheetY.set(withSpring(PARKIR, { ...PEGAS_LEMPAR, velocity: Math.max(0, laju) }));
      scheduleOnRN(onTutup);
    };
    return { scrollY, setAtRest: setDiam, begin: mulai, follow: ikuti, release: lepas, springBack: kembali };
  }, [dragToClose, dasarTarik, scrollY, sheetY, setDiam, onTutup]);

  const pan = useMemo(
    () =>
      Gesture.Pan()
        .withTestId('tarik-sheet')
        .enabled(dragToClose !== 'off')
        .activeOffsetY(dragToClose === 'anywhere' ? BATAS_GESER.down : [-BATAS_GESER.down, BATAS_GESER.down])
        .failOffsetX([-BATAS_GESER.sideways, BATAS_GESER.sideways])
        .onBegin(() => scheduleOnRN(setDiam, false))
        .onStart(({ translationY }) => {
          lajuJari.mulai(translationY);
          tarikan.begin(translationY);
        })
        .onUpdate(({ translationY }) => {
          lajuJari.ikuti(translationY);
          tarikan.follow(translationY);
        })
        // One that the phone breaks off must neither close the sheet nor leave it hanging half-way.
        .onEnd(({ translationY, velocityY }, berhasil) =>
          berhasil ? tarikan.release(translationY, lajuJari.saatLepas(velocityY)) : tarikan.springBack(0),
        )
        .onFinalize((_, berhasil) => {
          if (!berhasil && sheetY.get() === 0) scheduleOnRN(setDiam, true);
        }),
    [dragToClose, tarikan, lajuJari, sheetY, setDiam],
  );

  return { pan, tarikan };
}
