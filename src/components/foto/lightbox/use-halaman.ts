import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { FlatList, NativeScrollEvent, NativeSyntheticEvent } from 'react-native';

import { hapticLight } from '@/shared/ui/haptics';

import { clampLightboxIndex } from './aturan';
import type { LightboxImage } from './jenis';

type Gulir = NativeSyntheticEvent<NativeScrollEvent>;

/** The position of a pager whose pages are `lebar` wide. */
export function useHalaman(awal: number, jumlah: number, lebar: number) {
  const pager = useRef<FlatList<LightboxImage>>(null);
  const [berhentiDi, setBerhentiDi] = useState(awal);
  const currentIndex = clampLightboxIndex(berhentiDi, jumlah);
  // The scroll offset, in pages. It is no state, so that a swipe redraws nothing until it comes to rest.
  const geseran = useRef(awal);
  const terlihat = () => clampLightboxIndex(Math.round(geseran.current), jumlah);

  const kembalikan = useEffectEvent(() =>
    pager.current?.scrollToOffset({ offset: currentIndex * lebar, animated: false }),
  );
  useEffect(() => {
    const frame = requestAnimationFrame(() => kembalikan());
    return () => cancelAnimationFrame(frame);
  }, [lebar]);

  function berhenti(): void {
    if (terlihat() === currentIndex) return;
    setBerhentiDi(terlihat());
    hapticLight();
  }

  function onScroll({ nativeEvent }: Gulir): void {
    geseran.current = nativeEvent.contentOffset.x / lebar;
    // A browser never says that a swipe has come to rest, but it always ends on the edge of a page.
    if (Math.abs(geseran.current - Math.round(geseran.current)) * lebar < 1) berhenti();
  }

  function onMomentumScrollEnd({ nativeEvent }: Gulir): void {
    geseran.current = nativeEvent.contentOffset.x / lebar;
    berhenti();
  }

  function onJump(index: number): void {
    pager.current?.scrollToOffset({ offset: index * lebar, animated: true });
    hapticLight();
  }

  return { pager, currentIndex, terlihat, onJump, gulir: { onScroll, onMomentumScrollEnd } };
}
