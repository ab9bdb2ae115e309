import { useEffect, useState } from 'react';

/** A countdown in seconds: what is left, and the function that sets it. */
export function useHitungMundur() {
  const [sisa, setSisa] = useState(0);
  useEffect(() => {
    if (sisa === 0) return;
    const sejak = Date.now();
    const detik = setTimeout(() => {
      // More than one while the user reads a code in WhatsApp: the phone stops this app's timers then.
      const lewat = Math.max(1, Math.round((Date.now() - sejak) / 1000));
      setSisa(Math.max(0, sisa - lewat));
    }, 1000);
    return () => clearTimeout(detik);
  }, [sisa]);
  return [sisa, setSisa] as const;
}
