import { useRef, useState } from 'react';

/**
 * Runs a button's work, and ignores taps until it has ended. The state alone would not be enough, because a second tap
 * may come before the button is drawn as busy. The work must handle its own failures.
 */
export function useSatuPerSatu<Args extends unknown[]>(kerja: (...args: Args) => Promise<void>) {
  const berjalan = useRef(false);
  const [sibuk, setSibuk] = useState(false);

  async function mulai(...args: Args): Promise<void> {
    if (berjalan.current) return;
    berjalan.current = true;
    setSibuk(true);
    try {
      await kerja(...args);
    } finally {
      berjalan.current = false;
      setSibuk(false);
    }
  }

  return { sibuk, mulai };
}
