import { create } from 'zustand';

import { network } from '@/platform/network';
import type { NetworkState } from '@/platform/network/types';

interface NetStore extends NetworkState {
  setState: (changes: Partial<NetworkState>) => void;
}

export const useNetStore = create<NetStore>()((set) => ({
  isConnected: false,
  isInternetReachable: null,
  type: 'unknown',
  setState: (changes) => set(changes),
}));

let listening = false;

/** Keeps the store current for the life of the process. */
export function initNetListener(): void {
  if (listening) return;
  listening = true;
  network.subscribe(useNetStore.getState().setState);
}

/** Whether the phone is known to be online. It is false until the platform's first report. */
export function isOnline(): boolean {
  const { isConnected, isInternetReachable } = useNetStore.getState();
  return isConnected && isInternetReachable !== false;
}

/** `isOnline`, for a screen that follows it. */
export const useOnline = (): boolean => useNetStore(isOnline);

/** Worth a try for what a person waits for: false only when the network is known to be down. */
export function adaJaringan(): boolean {
  return useNetStore.getState().type === 'unknown' || isOnline();
}

const TUNGGU_JARINGAN_MS = 5000;

/**
 * Resolves when there is a network, or after a while without one. Whoever is woken because of a network needs it: the
 * platform tells this process of it only some moments later.
 */
export async function waitForNetwork(): Promise<void> {
  initNetListener();
  if (isOnline()) return;
  await new Promise<void>((resolve) => {
    const batas = setTimeout(selesai, TUNGGU_JARINGAN_MS);
    const berhenti = useNetStore.subscribe(() => {
      if (isOnline()) selesai();
    });
    function selesai() {
      clearTimeout(batas);
      berhenti();
      resolve();
    }
  });
}

/** Calls back each time a network that was known to be down is there again. Returns the function that ends it. */
export function onNetworkBack(listener: () => void): () => void {
  let sebelumnya = adaJaringan();
  return useNetStore.subscribe(() => {
    const sekarang = adaJaringan();
    const kembali = sekarang && !sebelumnya;
    sebelumnya = sekarang;
    if (kembali) listener();
  });
}
