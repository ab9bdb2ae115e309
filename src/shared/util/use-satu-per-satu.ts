import { useRef, useState } from 'react';

/**
 * Runs a button's work, and ignores taps until it has ended. The state alone would not be enough, because a second tap
 * may come before the button is drawn as busy. The work must handle its own failures. An ignored tap answers undefined.
 */
export function useSatuPerSatu<Args extends unknown[], Hasil = void>(kerja: (...args: Args) => Promise<Hasil>) {
  const berjalan = useRef(false);
  const [sibuk, setSibuk] = useState(false);

  async function mulai(...args: Args): Promise<Hasil | undefined> {
    if (berjalan.current) return undefined;
    berjalan.current = true;
    setSibuk(true);
    try {
      return await kerja(...args);
    } finally {
      berjalan.current = false;
      setSibuk(false);
    }
  }

  return { sibuk, mulai };
}
