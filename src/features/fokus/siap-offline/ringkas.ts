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
