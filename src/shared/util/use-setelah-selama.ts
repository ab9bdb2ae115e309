import { useEffect } from 'react';

import { appState } from '@/platform/app-state';

import { elapsed } from './elapsed';
import { useFungsiStabil } from './use-fungsi-stabil';

/** Does something once a condition has held for this long without a break, and again after each break. */
export function useSetelahSelama(kondisi: boolean, ms: number, lakukan: () => void): void {
  const terbaru = useFungsiStabil(lakukan);
  useEffect(() => {
    if (!kondisi) return;
    const sejak = elapsed();
    let timer: ReturnType<typeof setTimeout> | undefined;
    function tungguSisanya(): void {
      clearTimeout(timer);
      timer = setTimeout(selesai, ms - (elapsed() - sejak));
    }
    function selesai(): void {
      berhenti();
      terbaru();
    }
    // Timers stand still while the phone sleeps.
    const berhenti = appState.subscribe(tungguSisanya);
    tungguSisanya();
    return () => {
      clearTimeout(timer);
      berhenti();
    };
  }, [kondisi, ms, terbaru]);
}
