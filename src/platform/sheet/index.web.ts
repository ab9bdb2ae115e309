import { useEffect } from 'react';

import type { KeepClicks, UseCoveredApp, UseGrabberElement, UseSheetElement } from './types';

export { useListTouch } from './list-touch';

/** React Native's types don't know that here a view is an element. */
const elementOf = (view: unknown) => view as HTMLElement;

export const KEEP_CLICKS: KeepClicks = { onClick: (click) => click.stopPropagation() };

let sheets = 0;

export const hasOpenSheet = (): boolean => sheets > 0;

export const useCoveredApp: UseCoveredApp = () => {
  useEffect(() => {
    const app = document.getElementById('root')!;
    sheets += 1;
    app.inert = true;
    return () => {
      sheets -= 1;
      app.inert = sheets > 0;
    };
  }, []);
};

export const useSheetElement: UseSheetElement = (sheet, { down }) => {
  useEffect(() => {
    const box = elementOf(sheet.current);
    box.style.outline = 'none';
    // Focusing at once would lay out all of a long content in the same turn that drew it.
    const focus = setTimeout(() => {
      if (!box.contains(document.activeElement)) box.focus({ preventScroll: true });
    }, 0);

    let pressedAt = 0;
    const onPress = ({ clientY }: PointerEvent) => {
      pressedAt = clientY;
    };
    const onClick = (click: MouseEvent) => {
      // A click from the keyboard has `detail` 0 and no position.
      if (click.detail > 0 && Math.abs(click.clientY - pressedAt) > down) click.stopPropagation();
    };
    box.addEventListener('pointerdown', onPress, true);
    box.addEventListener('click', onClick, true);
    return () => {
      clearTimeout(focus);
      box.removeEventListener('pointerdown', onPress, true);
      box.removeEventListener('click', onClick, true);
    };
  }, [sheet, down]);
};

export const useGrabberElement: UseGrabberElement = (grabber) => {
  useEffect(() => {
    const bar = elementOf(grabber.current);
    // Otherwise the browser thinks that a fling still scrolls for a second, and swallows taps to stop it.
    const prevent = (event: TouchEvent) => {
      if (event.cancelable) event.preventDefault();
    };
    bar.addEventListener('touchmove', prevent, { passive: false });
    return () => bar.removeEventListener('touchmove', prevent);
  }, [grabber]);
};
