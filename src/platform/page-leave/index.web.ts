import { useEffect, useEffectEvent } from 'react';

import { holdBack } from '../history/install.web';
import type { UseHoldPage } from './types';

export const useHoldPage: UseHoldPage = (hold, onBack) => {
  const goBack = useEffectEvent(onBack);
  useEffect(() => {
    if (!hold) return;
    const release = holdBack(() => goBack());
    const ask = (event: Event) => event.preventDefault();
    window.addEventListener('beforeunload', ask);
    return () => {
      release();
      window.removeEventListener('beforeunload', ask);
    };
  }, [hold]);
};
