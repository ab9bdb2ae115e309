import { useCallback, useInsertionEffect, useRef } from 'react';

/**
 * A function that stays the same for the life of the component and calls the one of its latest drawing. For children
 * and effects that must not start anew with each drawing; not to be called while drawing.
 */
export function useFungsiStabil<Args extends unknown[], Hasil>(
  fungsi: (...args: Args) => Hasil,
): (...args: Args) => Hasil {
  const terbaru = useRef(fungsi);
  // Before any other effect: those of children run before their parent's, and may call it.
  useInsertionEffect(() => {
    terbaru.current = fungsi;
  });
  return useCallback((...args: Args) => terbaru.current(...args), []);
}
