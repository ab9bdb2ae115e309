import { useEffect } from 'react';

import { backButton } from '@/platform/back-button';
import { useLayarFokusAman } from '@/shared/network/polling';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

/** While `aktif`, the phone's back button calls `onKembali` instead of leaving the screen. */
export function useTombolKembali(aktif: boolean, onKembali: () => void): void {
  const kembali = useFungsiStabil(onKembali);
  const diDepan = useLayarFokusAman();
  useEffect(() => {
    if (!aktif || !diDepan) return;
    return backButton.listen(() => {
      kembali();
      return true;
    });
  }, [aktif, diDepan, kembali]);
}
