import { useEffect, useRef } from 'react';

import { keZoomAplikasi, keZoomMl } from '@/shared/map/gaya';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import type { Kamera } from './kamera';

/** Below this zoom many small points would merge into one spot, so they are hidden. */
export const ZOOM_MIN_TITIK = 14;
const BANYAK = 500;

/** The lowest renderer zoom at which the small points are shown. */
export const zoomTitik = (jumlah: number): number => (jumlah > BANYAK ? keZoomMl(ZOOM_MIN_TITIK) : 0);

/** Tells the parent when the small points hide or come back. The function it gives looks whether they did. */
export function useTitikTersembunyi(
  kamera: Kamera,
  jumlah: number,
  onChange: ((tersembunyi: boolean) => void) | undefined,
): () => void {
  const dilaporkan = useRef(false);
  const banyak = jumlah > BANYAK;
  const periksa = useFungsiStabil(() => {
    const tersembunyi = banyak && keZoomAplikasi(kamera.zoomMl()) < ZOOM_MIN_TITIK;
    if (!kamera.siap() || tersembunyi === dilaporkan.current) return;
    dilaporkan.current = tersembunyi;
    onChange?.(tersembunyi);
  });
  useEffect(periksa, [periksa, banyak, onChange]);
  return periksa;
}
