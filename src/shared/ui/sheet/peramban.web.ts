import { type RefObject, useEffect } from 'react';
import type { View } from 'react-native';

import { adaSheetTerpasang } from './antrean-sheet';
import { GESER_MULAI } from './tarikan';

/** React Native's types don't know that here a view is an element. */
const elemen = (view: unknown) => view as HTMLElement;

export const TAHAN_KLIK = { onClick: (klik: { stopPropagation: () => void }) => klik.stopPropagation() };

export function useLatarTertutup(): void {
  useEffect(() => {
    const aplikasi = document.getElementById('root')!;
    aplikasi.inert = true;
    return () => {
      aplikasi.inert = adaSheetTerpasang();
    };
  }, []);
}

export function useLembarPeramban(lembar: RefObject<View | null>): void {
  useEffect(() => {
    const kotak = elemen(lembar.current);
    kotak.style.outline = 'none';
    // Focusing at once would lay out all of a long content in the same turn that drew it.
    const fokus = setTimeout(() => {
      if (!kotak.contains(document.activeElement)) kotak.focus({ preventScroll: true });
    }, 0);

    let ditekanDi = 0;
    const saatTekan = ({ clientY }: PointerEvent) => {
      ditekanDi = clientY;
    };
    const saatKlik = (klik: MouseEvent) => {
      // One from the keyboard counts no clicks and has no place.
      if (klik.detail > 0 && Math.abs(klik.clientY - ditekanDi) > GESER_MULAI) klik.stopPropagation();
    };
    kotak.addEventListener('pointerdown', saatTekan, true);
    kotak.addEventListener('click', saatKlik, true);
    return () => {
      clearTimeout(fokus);
      kotak.removeEventListener('pointerdown', saatTekan, true);
      kotak.removeEventListener('click', saatKlik, true);
    };
  }, [lembar]);
}

export function useGrabberPeramban(area: RefObject<View | null>): void {
  useEffect(() => {
    const grabber = elemen(area.current);
    // Otherwise the browser thinks that a fling still scrolls for a second, and swallows taps to stop it.
    const cegah = (event: TouchEvent) => {
      if (event.cancelable) event.preventDefault();
    };
    grabber.addEventListener('touchmove', cegah, { passive: false });
    return () => grabber.removeEventListener('touchmove', cegah);
  }, [area]);
}
