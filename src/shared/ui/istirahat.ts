import { useState, useSyncExternalStore, type ReactNode } from 'react';

import { appState } from '@/platform/app-state';
import { useLayarFokusAman } from '@/shared/network/polling';
import { useSelamaSama } from '@/shared/util/use-selama-sama';

/** A value as it was when the screen could last be seen, for what stops reading while it is covered. */
export function useTerakhirTerlihat<Nilai>(nilai: Nilai, diDepan: boolean): Nilai {
  const [terakhir, setTerakhir] = useState(nilai);
  if (diDepan && terakhir !== nilai) setTerakhir(nilai);
  return diDepan ? nilai : terakhir;
}

const dengarAplikasi = (onChange: () => void) => appState.subscribe(onChange);
const aplikasiDipakai = () => appState.current() === 'active';

/**
 * Whether the screen around the caller rests: another one covers it, and somebody works there. Thousands of rows that followed
 * each saved report would hold up that work. A screen whose app is put away catches up, since its reminders must be right.
 */
function useIstirahat(): boolean {
  const dipakai = useSyncExternalStore(dengarAplikasi, aplikasiDipakai, aplikasiDipakai);
  return !useLayarFokusAman() && dipakai;
}

/** What a screen works with, as it was before the screen began to rest. It is the same object while its members are the same. */
export const useSaatTerjaga = <Isi extends object>(isi: Isi): Isi =>
  useTerakhirTerlihat(useSelamaSama(isi), !useIstirahat());

/** Draws its children as they are given. While the screen rests, it leaves them as they are. */
export const DiamSaatIstirahat = ({ children }: { children: ReactNode }): ReactNode =>
  useTerakhirTerlihat(children, !useIstirahat());
