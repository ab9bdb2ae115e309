import { useEffect } from 'react';
import { create } from 'zustand';

import { useAuth } from '@/shared/auth/store';

interface RingkasOffline {
  /** How many tasks can be worked on without a signal, and how many there are. Null while nobody has looked. */
  ringkas: { tersimpan: number; total: number } | null;
}

/** What the settings tell of the tasks on this phone. It ends with the user. */
export const useRingkasOfflineFokus = create<RingkasOffline>()(() => ({ ringkas: null }));

useAuth.subscribe(({ user }, sebelumnya) => {
  if (user?.id !== sebelumnya.user?.id) useRingkasOfflineFokus.setState({ ringkas: null });
});

/** How many screens have the tasks taken along. */
const usePeminta = create(() => 0);

/** Whether the tasks are to be taken along, whatever screen is open. */
export const useTugasDibawa = (): boolean => usePeminta((jumlah) => jumlah > 0);

/** Has the tasks taken along for as long as the caller is there, also below other screens. */
export function useBawaTugas(nyala: boolean): void {
  useEffect(() => {
    if (!nyala) return;
    usePeminta.setState((jumlah) => jumlah + 1, true);
    return () => usePeminta.setState((jumlah) => jumlah - 1, true);
  }, [nyala]);
}
