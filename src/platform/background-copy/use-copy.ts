import { useEffect, useEffectEvent } from 'react';

import { appState } from '../app-state';
import { useAppWindow } from '../app-window';
import { createQueue } from '../queue';
import type { Copy, UseBackgroundCopy } from './types';

const INTERVAL_MS = 3000;

interface Options {
  /** Otherwise the copy is only written once the screen was taken away. */
  whileOpen: boolean;
}

export function useCopy(...[work, begin, { whileOpen }]: [...Parameters<UseBackgroundCopy>, Options]): void {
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
        if (whileOpen || !isOpen) await copy?.write(isOpen);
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
  }, [work, appWindow, whileOpen]);
}
