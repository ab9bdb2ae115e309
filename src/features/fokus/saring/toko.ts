import { create } from 'zustand';

import { keyValueStore } from '@/platform/key-value';
import { failureText, log } from '@/shared/monitoring/log';

import {
  bacaSaringTersimpan,
  rapikanSaring,
  samaSaring,
  SARING_JARINGAN_KOSONG,
  saringAktif,
  type SaringJaringan,
} from './aturan';

const kunciSaringJaringan = (userId: string) => `dorirur.fokus.saring-jaringan.${userId}`;

interface TokoSaring {
  /** Whose filter this is. */
  userId: string | null;
  nilai: SaringJaringan;
  /** The filter's sheet is open. */
  lembarBuka: boolean;
  /** How often a filter was applied since the app started. The map follows each time. */
  versiTerapkan: number;
  muat: (userId: string) => Promise<void>;
  /** What the user chose. */
  terapkan: (nilai: SaringJaringan) => void;
  /** Puts the names right, without moving the map. */
  koreksi: (nilai: SaringJaringan) => void;
  setLembarBuka: (buka: boolean) => void;
}

async function simpan(userId: string | null, nilai: SaringJaringan): Promise<void> {
  if (userId === null) return;
  const kunci = kunciSaringJaringan(userId);
  try {
    await (saringAktif(nilai) ? keyValueStore.set(kunci, JSON.stringify(nilai)) : keyValueStore.remove(kunci));
  } catch (failure) {
    log.warn('[fokus] filter jaringan gagal disimpan', { err: failureText(failure) });
  }
}

/** The user's own filter of the queue. It comes back after a restart and after a sign-out. */
export const useSaringJaringanFokus = create<TokoSaring>()((set, get) => ({
  userId: null,
  nilai: SARING_JARINGAN_KOSONG,
  lembarBuka: false,
  versiTerapkan: 0,

  async muat(userId) {
    if (get().userId === userId) return;
    set({ userId, nilai: SARING_JARINGAN_KOSONG, lembarBuka: false });
    const sebelum = get();
    const teks = await keyValueStore.get(kunciSaringJaringan(userId)).catch(() => null);
    // Whatever the user chose meanwhile holds, also when that was to clear the filter.
    const { userId: kini, versiTerapkan } = get();
    if (kini === userId && versiTerapkan === sebelum.versiTerapkan) set({ nilai: bacaSaringTersimpan(teks) });
  },

  terapkan(diminta) {
    const nilai = rapikanSaring(diminta);
    set({ nilai, versiTerapkan: get().versiTerapkan + 1 });
    void simpan(get().userId, nilai);
  },

  koreksi(diminta) {
    const nilai = rapikanSaring(diminta);
    if (samaSaring(nilai, get().nilai)) return;
    set({ nilai });
    void simpan(get().userId, nilai);
  },

  setLembarBuka: (lembarBuka) => set({ lembarBuka }),
}));
