import { useState } from 'react';

/** Whether a piece of work is under way, and the function that runs one. The work must not reject. */
export function useSibuk(): [sibuk: boolean, jalankan: (kerja: () => Promise<unknown>) => void] {
  const [sibuk, setSibuk] = useState(false);
  function jalankan(kerja: () => Promise<unknown>): void {
    setSibuk(true);
    void kerja().finally(() => setSibuk(false));
  }
  return [sibuk, jalankan];
}
