import { useEffect } from 'react';

import { backButton } from '@/platform/back-button';

const JEDA_KELUAR_MS = 2000;

/**
 * Leaves the app only with a second press of the phone's back button. Only while the home is in front: it stays there
 * under every other screen, and would take their presses.
 */
export function useKeluarDuaKali(diDepan: boolean): void {
  useEffect(() => {
    if (!diDepan) return;
    let terakhir = -Infinity;
    return backButton.listen(() => {
      const kini = performance.now();
      if (kini - terakhir < JEDA_KELUAR_MS) return false;
      terakhir = kini;
      backButton.toast('Tekan sekali lagi untuk keluar');
      return true;
    });
  }, [diDepan]);
}
