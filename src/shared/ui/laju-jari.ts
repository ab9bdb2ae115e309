import { useMemo } from 'react';
import { useSharedValue } from 'react-native-reanimated';

/** A finger trembles by less than this, in points, and doesn't turn back with it. */
const GETAR = 4;

/**
 * The speed at which a finger has left, as far as it can be true. In a browser the gesture library reads it off a curve
 * through the last points. Where the finger slows down quickly that curve turns, and the speed points back.
 */
export function useLajuJari() {
  const jari = useSharedValue({ letak: 0, langkah: 0 });
  return useMemo(() => {
    const mulai = (letak: number) => {
      'worklet';
      jari.set({ letak, langkah: 0 });
    };
    const ikuti = (letak: number) => {
      'worklet';
      const langkah = letak - jari.get().letak;
      if (Math.abs(langkah) >= GETAR) jari.set({ letak, langkah });
    };
    const saatLepas = (laju: number): number => {
      'worklet';
      return laju * jari.get().langkah < 0 ? 0 : laju;
    };
    return { mulai, ikuti, saatLepas };
  }, [jari]);
}
