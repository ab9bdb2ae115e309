import { useEffect, useRef, type RefObject } from 'react';

/** Tells whether the component is still mounted, for work that may end after the user has closed it. */
export function useTerpasang(): RefObject<boolean> {
  const terpasang = useRef(false);
  useEffect(() => {
    terpasang.current = true;
    return () => void (terpasang.current = false);
  }, []);
  return terpasang;
}
