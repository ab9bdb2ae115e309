import { useCallback, useRef, useState } from 'react';

import { useAuth } from '@/shared/auth/store';
import { describeActionError } from '@/shared/laporan/pesan-aksi';
import { hapticError } from '@/shared/ui/haptics';

export interface Penjaga {
  sibuk: boolean;
  /** Why the last action failed, in words for the user. */
  galat: string | null;
  tutupGalat: () => void;
  /** Answers undefined when the work has failed, or wasn't started because other work is running. Never rejects. */
  jalankan: <Hasil>(kerja: () => Promise<Hasil>) => Promise<Hasil | undefined>;
}

/** Runs a screen's actions one at a time, whichever button starts them, and turns each failure into a message. */
export function useAksi(): Penjaga {
  const [{ sibuk, galat }, setKeadaan] = useState({ sibuk: false, galat: null as string | null });
  // A second tap may come before the buttons are drawn as disabled.
  const berjalan = useRef(false);

  const jalankan = useCallback(async <Hasil>(kerja: () => Promise<Hasil>) => {
    if (berjalan.current) return undefined;
    berjalan.current = true;
    setKeadaan({ sibuk: true, galat: null });
    try {
      const hasil = await kerja();
      setKeadaan({ sibuk: false, galat: null });
      return hasil;
    } catch (failure) {
      hapticError();
      setKeadaan({ sibuk: false, galat: describeActionError(failure, useAuth.getState().user?.role) });
      return undefined;
    } finally {
      berjalan.current = false;
    }
  }, []);
  const tutupGalat = useCallback(() => setKeadaan((lama) => ({ ...lama, galat: null })), []);

  return { sibuk, galat, tutupGalat, jalankan };
}
