import { create } from 'zustand';

import { keyValueStore } from '@/platform/key-value';
import { failureText, log } from '@/shared/monitoring/log';

const KUNCI_NYALA = (userId: string) => `dorirur.fokus.${userId}`;
const KUNCI_DIAJAK = (userId: string) => `dorirur.fokus.diajak.${userId}`;

const YA = '1';
const TIDAK = '0';

export interface PreferensiFokus {
  /** Whose flags these are. */
  userId: string | null;
  /** Both flags of this user have been read. */
  siap: boolean;
  nyala: boolean;
  /** The user has answered the invitation, or has used the switch. */
  diajak: boolean;
  muat: (userId: string) => Promise<void>;
  setNyala: (nyala: boolean) => Promise<void>;
  tandaiDiajak: () => Promise<void>;
}

const bacaTanda = async (kunci: string): Promise<boolean> => (await keyValueStore.get(kunci).catch(() => null)) === YA;

/** Whether the user has switched the focus mode on. The flags stay on the phone when the user signs out. */
export const usePreferensiFokus = create<PreferensiFokus>()((set, get) => ({
  userId: null,
  siap: false,
  nyala: false,
  diajak: false,

  async muat(userId) {
    if (get().userId === userId && get().siap) return;
    set({ userId, siap: false, nyala: false, diajak: false });
    const [nyala, diajak] = await Promise.all([bacaTanda(KUNCI_NYALA(userId)), bacaTanda(KUNCI_DIAJAK(userId))]);
    if (get().userId === userId && !get().siap) set({ siap: true, nyala, diajak });
  },

  async setNyala(nyala) {
    const { userId } = get();
    // What the user chooses holds over a read that is still under way.
    set({ nyala, diajak: true, siap: userId !== null });
    if (userId === null) return;
    try {
      await keyValueStore.set(KUNCI_NYALA(userId), nyala ? YA : TIDAK);
      await keyValueStore.set(KUNCI_DIAJAK(userId), YA);
    } catch (galat) {
      log.warn('[fokus] preferensi gagal disimpan', { err: failureText(galat) });
    }
  },

  async tandaiDiajak() {
    const { userId } = get();
    set({ diajak: true });
    if (userId !== null) await keyValueStore.set(KUNCI_DIAJAK(userId), YA).catch(() => {});
  },
}));
