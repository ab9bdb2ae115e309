import { useEffect, useEffectEvent } from 'react';

import type { UseHoldPage } from './types';

/** The Navigation API, which older browsers lack. There, only reloading and closing are held. */
interface PageNavigation extends EventTarget {
  currentEntry: { index: number };
}

interface NavigateEvent extends Event {
  navigationType: string;
  /** False for the router's own steps through the history. */
  userInitiated: boolean;
  destination: { index: number };
}

export const useHoldPage: UseHoldPage = (hold, onBack) => {
  const goBack = useEffectEvent(onBack);
  useEffect(() => {
    if (!hold) return;
    const held = new AbortController();
    const { navigation } = window as unknown as { navigation?: PageNavigation };

    function onNavigate(event: Event): void {
      const { navigationType, userInitiated, destination, cancelable } = event as NavigateEvent;
      if (navigationType !== 'traverse' || !userInitiated || !cancelable) return;
      if (destination.index > navigation!.currentEntry.index) return;
      event.preventDefault();
      goBack();
    }

    navigation?.addEventListener('navigate', onNavigate, { signal: held.signal });
    window.addEventListener('beforeunload', (event) => event.preventDefault(), { signal: held.signal });
    return () => held.abort();
  }, [hold]);
};
