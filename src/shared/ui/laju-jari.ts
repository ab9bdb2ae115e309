import { useMemo } from 'react';
import { useSharedValue } from 'react-native-reanimated';

/** A finger trembles by less than this, in points, and doesn't turn back with it. */
const GETAR = 4;
/** After this long in one place, a finger throws nothing. */
const DIAM_MS = 100;

/**
 * The speed at which a finger has left, as far as it can be true. In a browser the gesture library reads it off a curve
 * through the last points, and keeps it while the finger rests. Where one slows down quickly that curve turns, and the speed
 * points back.
 */
export function useLajuJari() {
  const jari = useSharedValue({ letak: 0, langkah: 0, sejak: 0 });
  return useMemo(() => {
    const mulai = (letak: number) => {
      'worklet';
      jari.set({ letak, langkah: 0, sejak: Date.now() });
    };
    const ikuti = (letak: number) => {
      'worklet';
      const langkah = letak - jari.get().letak;
      if (Math.abs(langkah) >= GETAR) jari.set({ letak, langkah, sejak: Date.now() });
    };
    const saatLepas = (laju: number): number => {
      'worklet';
      const { langkah, sejak } = jari.get();
      return laju * langkah < 0 || Math.abs(Date.now() - sejak) > DIAM_MS ? 0 : laju;
    };
    return { mulai, ikuti, saatLepas };
  }, [jari]);
}
