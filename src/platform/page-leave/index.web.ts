import { useEffect, useEffectEvent } from 'react';

import { holdBack } from '../history/install.web';
import type { UseHoldPage } from './types';

export const useHoldPage: UseHoldPage = (hold, onBack) => {
  const goBack = useEffectEvent(() => onBack?.());
  const holdsBack = hold && onBack !== null;
  useEffect(() => (holdsBack ? holdBack(() => goBack()) : undefined), [holdsBack]);
  useEffect(() => {
    if (!hold) return;
    const ask = (event: Event) => event.preventDefault();
    window.addEventListener('beforeunload', ask);
    return () => window.removeEventListener('beforeunload', ask);
  }, [hold]);
};
