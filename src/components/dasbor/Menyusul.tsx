import { useDeferredValue, type ReactNode } from 'react';

/**
 * Draws what stands further down a dashboard after its first blocks, and piece by piece: people open it and tap in it for the
 * headline figures, and charts and tables of thousands of records would hold those up.
 */
export function Menyusul({ children }: { children: ReactNode }) {
  return useDeferredValue(children, null);
}
