import { useEffect } from 'react';

import { setGarisJtm } from '@/shared/lokasi/garis-jtm';

import { useAsetJtmLines } from '../data/lines';

/** Hands the copy on the phone to the shared pieces that draw or search lines. It shows nothing. */
export function PemasokGarisJtm() {
  const { lines, isLoading } = useAsetJtmLines({ hemat: true });
  useEffect(() => setGarisJtm({ lines, isLoading }), [lines, isLoading]);
  return null;
}
