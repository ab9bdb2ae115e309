import { useEffect } from 'react';

import type { UseSidewaysWheel } from './types';

/** Some browsers count the wheel in lines. */
const LINE = 16;

export const useSidewaysWheel: UseSidewaysWheel = (row) => {
  useEffect(() => {
    const element = row.current as HTMLElement | null;
    if (!element) return;
    function onWheel(event: WheelEvent): void {
      const { deltaX, deltaY, deltaMode, ctrlKey } = event;
      // Zooming, and a touchpad or tilted wheel that scrolls sideways by itself.
      if (ctrlKey || Math.abs(deltaX) >= Math.abs(deltaY)) return;
      const before = element!.scrollLeft;
      element!.scrollLeft += deltaY * (deltaMode === WheelEvent.DOM_DELTA_LINE ? LINE : 1);
      // At either end of the row the wheel scrolls the page again.
      if (element!.scrollLeft !== before) event.preventDefault();
    }
    element.addEventListener('wheel', onWheel, { passive: false });
    return () => element.removeEventListener('wheel', onWheel);
  }, [row]);
};
