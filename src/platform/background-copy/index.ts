import { useEffect, useEffectEvent } from 'react';

import { appState } from '../app-state';
import { useAppWindow } from '../app-window';
import { createQueue } from '../queue';
import type { UseBackgroundCopy } from './types';

export const useBackgroundCopy: UseBackgroundCopy = (keep) => {
  const makeCopy = useEffectEvent(keep);
  const appWindow = useAppWindow();
  useEffect(() => {
    const inTurn = createQueue();
    // Stays true when it wasn't the user who has closed the work.
    let isOpen = true;
    let takeAway: Awaited<ReturnType<typeof keep>> = null;
    // Looks at the app's state only when it is its turn: the user may be back before the copy is made.
    const follow = () =>
      void inTurn(async () => {
        const isNeeded = isOpen && (!appWindow.isOpen || appState.current() === 'background');
        if (isNeeded) takeAway ??= await makeCopy();
        else if (takeAway) {
          await takeAway();
          takeAway = null;
        }
      }).catch(() => {});
    const stop = appState.subscribe(follow);
    return () => {
      stop();
      isOpen = !appWindow.isOpen;
      follow();
    };
  }, [appWindow]);
};
