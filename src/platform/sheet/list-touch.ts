import { useEffect } from 'react';

import type { UseListTouch } from './types';

interface Point {
  y: number;
  at: number;
}

/** The speed in pixels per second over the last 100 ms. */
function speedOf(trail: readonly Point[]): number {
  const last = trail.at(-1);
  const first = last && trail.find(({ at }) => last.at - at < 100);
  return first && last.at > first.at ? ((last.y - first.y) / (last.at - first.at)) * 1000 : 0;
}

/**
 * When a browser begins to scroll, it ends the finger's pointer events and with them the gesture library's drag. The
 * touch events go on, so they move the sheet for a finger that came down on the list.
 */
export const useListTouch: UseListTouch = (list, drag, { down, sideways }) => {
  useEffect(() => {
    if (!list) return;
    const element = list as unknown as HTMLElement;
    let origin: Touch | undefined;
    let dragging = false;
    let trail: Point[] = [];

    const listeners = {
      pointerdown: (event: PointerEvent) => {
        if (event.pointerType === 'touch') event.stopPropagation();
      },
      touchstart: ({ touches, timeStamp }: TouchEvent) => {
        if (dragging) drag.springBack(0);
        dragging = false;
        origin = touches.length === 1 ? touches[0] : undefined;
        trail = origin ? [{ y: origin.clientY, at: timeStamp }] : [];
      },
      touchmove: ({ touches, timeStamp }: TouchEvent) => {
        const finger = touches[0];
        if (!origin || !finger) return;
        drag.scrollY.set(element.scrollTop);
        trail.push({ y: finger.clientY, at: timeStamp });
        const distance = finger.clientY - origin.clientY;
        if (dragging) {
          drag.follow(distance);
        } else if (Math.abs(finger.clientX - origin.clientX) > sideways) {
          origin = undefined;
        } else if (distance > down) {
          dragging = true;
          origin = finger;
          drag.setAtRest(false);
          drag.begin(0);
        }
      },
      touchend: ({ changedTouches, timeStamp }: TouchEvent) => {
        const finger = changedTouches[0];
        if (dragging && origin && finger) {
          trail.push({ y: finger.clientY, at: timeStamp });
          drag.release(finger.clientY - origin.clientY, speedOf(trail));
        }
        dragging = false;
      },
      touchcancel: () => {
        if (dragging) drag.springBack(0);
        dragging = false;
      },
    };
    const stop = new AbortController();
    const options = { passive: true, signal: stop.signal };
    for (const [type, listener] of Object.entries(listeners)) {
      element.addEventListener(type, listener as EventListener, options);
    }
    return () => stop.abort();
  }, [list, drag, down, sideways]);
};
