import { useLayoutEffect, useRef } from 'react';
import type { LayoutChangeEvent } from 'react-native';

const JAGA_BUKA = 600;
const JAGA_TINGGI = 450;

/** While the sheet opens or changes its height, a tap that was meant for it lands beside it and must not close it. */
export function useJagaKetukan(visible: boolean, onClose: () => void) {
  const abaikanSampai = useRef(0);
  const tinggi = useRef<number>(undefined);

  useLayoutEffect(() => {
    if (visible) abaikanSampai.current = performance.now() + JAGA_BUKA;
  }, [visible]);

  const tutupDariLuar = () => {
    if (visible && performance.now() >= abaikanSampai.current) onClose();
  };
  const saatTataLetak = ({ nativeEvent }: LayoutChangeEvent) => {
    const baru = Math.round(nativeEvent.layout.height);
    if (tinggi.current !== undefined && Math.abs(baru - tinggi.current) > 2) {
      abaikanSampai.current = Math.max(abaikanSampai.current, performance.now() + JAGA_TINGGI);
    }
    tinggi.current = baru;
  };
  return { tutupDariLuar, saatTataLetak };
}
