import type { UseQueryResult } from '@tanstack/react-query';
import { useState } from 'react';

import { hapticLight } from '@/shared/ui/haptics';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

type Kueri = Pick<UseQueryResult, 'refetch' | 'fetchStatus'>;

/**
 * Reads the home's lists and the position anew when the user asks for it. Without a network a read pauses until there is
 * one; the spinner doesn't wait for that.
 */
export function useSegarkan(kueri: readonly Kueri[], segarkanLokasi: () => Promise<void> | undefined) {
  const [diminta, setDiminta] = useState(false);
  const [mencari, setMencari] = useState(false);
  const menyegarkan = diminta && (mencari || kueri.some(({ fetchStatus }) => fetchStatus === 'fetching'));
  if (diminta && !menyegarkan) setDiminta(false);

  const segarkan = useFungsiStabil(() => {
    if (menyegarkan) return;
    hapticLight();
    setDiminta(true);
    setMencari(true);
    // A failed read doesn't reject: it comes back as the query's error.
    kueri.forEach(({ refetch }) => void refetch());
    void Promise.resolve(segarkanLokasi()).finally(() => setMencari(false));
  });
  return { menyegarkan, segarkan };
}
