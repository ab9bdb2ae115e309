import { useEffect } from 'react';
import { create } from 'zustand';

import { secureStore } from '@/shared/secure/storage';

const KUNCI = 'dorirur.kamera.simpanKeGaleri';

export interface GaleriPrefs {
  /** Every photo of the app's camera is also copied to the phone's album. */
  simpanKeGaleri: boolean;
  loaded: boolean;
}

const usePrefs = create<GaleriPrefs>(() => ({ simpanKeGaleri: false, loaded: false }));

export async function loadGaleriPrefs(): Promise<void> {
  usePrefs.setState({ simpanKeGaleri: (await secureStore.get(KUNCI)) === '1', loaded: true });
}

/** Rejects when the choice couldn't be stored, and the old one stays. */
export async function setSimpanKeGaleri(simpanKeGaleri: boolean): Promise<void> {
  await secureStore.set(KUNCI, simpanKeGaleri ? '1' : '0');
  usePrefs.setState({ simpanKeGaleri });
}

export async function bacaGaleriPrefs(): Promise<GaleriPrefs> {
  if (!usePrefs.getState().loaded) await loadGaleriPrefs();
  return usePrefs.getState();
}

export function useGaleriPrefs(): GaleriPrefs {
  useEffect(() => void bacaGaleriPrefs(), []);
  return usePrefs();
}
