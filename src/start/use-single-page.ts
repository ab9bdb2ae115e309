import { useEffect, useState } from 'react';

import { untilAlone } from '@/platform/single-page';

/** How long to wait for the tab lock: a reloaded page may start before the old one is gone. */
const PATIENCE_MS = 1500;

/** Whether this is the app's only page. Nothing of the app may run before it is. */
export function useSinglePage() {
  const [state, setState] = useState<'asking' | 'alone' | 'elsewhere'>('asking');
  useEffect(() => {
    const patience = setTimeout(() => setState('elsewhere'), PATIENCE_MS);
    void untilAlone().then(() => {
      clearTimeout(patience);
      setState('alone');
    });
    return () => clearTimeout(patience);
  }, []);
  return state;
}
