import { useEffect, useEffectEvent } from 'react';

import { appState } from '../app-state';
import { useAppWindow } from '../app-window';
import { createQueue } from '../queue';
import type { Copy, UseBackgroundCopy } from './types';

const INTERVAL_MS = 3000;

export const useBackgroundCopy: UseBackgroundCopy = (work, begin) => {
  const beginCopy = useEffectEvent(begin);
  const appWindow = useAppWindow();
  useEffect(() => {
    const inTurn = createQueue();
    let isOpen = true;
    let isLeft = false;
    let copy: Copy | null = null;
    let timer: ReturnType<typeof setTimeout> | undefined;
    let isWaiting = false;

    async function update(): Promise<void> {
      isWaiting = false;
      if (work.isUnsaved(isLeft)) {
        copy ??= beginCopy();
        await copy?.write(isOpen);
      } else if (copy) {
        await copy.end();
        copy = null;
      }
    }

    /** When it is its turn, it takes along what has changed until then. After a failure the next change tries again. */
    function updateSoon(): void {
      clearTimeout(timer);
      timer = undefined;
      if (isWaiting) return;
      isWaiting = true;
      const isOver = () => !isOpen && !work.isUnsaved(true);
      void inTurn(update)
        .catch(() => {})
        // A save may go on without its screen.
        .then(() => isOver() && stopListening());
    }

    const stopListening = work.subscribe((isUrgent) => {
      // In the background timers are held.
      const canWait = copy && isOpen && !isUrgent && appState.current() !== 'background';
      if (canWait) timer ??= setTimeout(updateSoon, INTERVAL_MS);
      else updateSoon();
    });
    const stopWatching = appState.subscribe(() => timer && updateSoon());
    return () => {
      stopWatching();
      isOpen = false;
      isLeft = appWindow.isOpen;
      updateSoon();
    };
  }, [work, appWindow]);
};
