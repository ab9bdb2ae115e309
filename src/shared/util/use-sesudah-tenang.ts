import { useEffect, useState } from 'react';

import { whenIdle } from './when-idle';

/** Becomes true when the screen has been drawn and the app has nothing else to do: for what can come a moment later. */
export function useSesudahTenang(): boolean {
  const [isTenang, setTenang] = useState(false);
  useEffect(() => {
    let ditunggu = true;
    whenIdle(() => {
      if (ditunggu) setTenang(true);
    });
    return () => {
      ditunggu = false;
    };
  }, []);
  return isTenang;
}
