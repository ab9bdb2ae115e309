import { useDeferredValue, type ReactNode } from 'react';

/**
 * Draws what stands further down a dashboard once its first blocks are on the screen: people open it for the headline
 * figures, and charts and tables of thousands of records would hold those up.
 */
export function Menyusul({ children }: { children: ReactNode }) {
  return useDeferredValue(true, false) && children;
}
