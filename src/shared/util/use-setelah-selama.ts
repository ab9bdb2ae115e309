import { useEffect } from 'react';

import { useFungsiStabil } from './use-fungsi-stabil';

/** Does something once a condition has held for this long without a break, and again after each break. */
export function useSetelahSelama(kondisi: boolean, ms: number, lakukan: () => void): void {
  const terbaru = useFungsiStabil(lakukan);
  useEffect(() => {
    if (!kondisi) return;
    const timer = setTimeout(terbaru, ms);
    return () => clearTimeout(timer);
  }, [kondisi, ms, terbaru]);
}
