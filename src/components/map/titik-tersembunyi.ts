import { useEffect, useRef } from 'react';

import { keZoomAplikasi, keZoomMl } from '@/shared/map/gaya';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import type { Kamera } from './kamera';

/** Below this zoom many small points would be nothing but a stain. */
export const ZOOM_MIN_TITIK = 14;
const BANYAK = 500;

/** From which of the renderer's zooms on small points show. */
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
