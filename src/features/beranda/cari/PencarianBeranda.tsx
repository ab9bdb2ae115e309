import { memo, useCallback, useImperativeHandle, useState, type Ref } from 'react';

import { muatNanti } from '@/shared/ui/muat-nanti';

import type { PencarianProps } from './LapisanCari';

export interface PencarianHandle {
  buka: () => void;
}

const LapisanCari = muatNanti(() => import('./LapisanCari').then((bagian) => bagian.LapisanCari));

/**
 * A search over the markers of a map and over the server, which drops over the screen when `buka` is called. While it is
 * closed it costs nothing.
 */
export const PencarianBeranda = memo(function PencarianBeranda({
  ref,
  ...props
}: PencarianProps & { ref?: Ref<PencarianHandle> }) {
  // Calling again while it slides out brings it back, so the calls are counted.
  const [panggilan, setPanggilan] = useState(0);
  useImperativeHandle(ref, () => ({ buka: () => setPanggilan((kini) => kini + 1) }), []);
  const lepas = useCallback(() => setPanggilan(0), []);
  return panggilan > 0 && <LapisanCari {...props} panggilan={panggilan} onClose={lepas} />;
});
