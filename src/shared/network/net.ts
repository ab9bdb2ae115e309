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

/**
 * The platform's last report, for diagnostics. Code that decides something by the network asks one of the questions
 * below.
 */
export const keadaanJaringan = (): NetworkState => useNetStore.getState();

let listening = false;

/** Keeps the store current for the life of the process. */
export function initNetListener(): void {
  if (listening) return;
  listening = true;
  network.subscribe(useNetStore.getState().setState);
}

/*
 * Three questions about the network, each as a function and as a hook that follows the answer:
 * - `isOnline`: the usual one. A screen says "offline", or a queue rests, when its answer is no.
 * - `isTerhubung`: where the requirement says "connected". A Wi-Fi that doesn't reach the internet is enough.
 * - `adaJaringan`: before a request that a person waits for. It is worth a try also when the phone doesn't know.
 */

/** Whether the phone is known to reach the internet. It is false until the platform's first report. */
export function isOnline(): boolean {
  const { isConnected, isInternetReachable } = useNetStore.getState();
  return isConnected && isInternetReachable !== false;
}
export const useOnline = (): boolean => useNetStore(isOnline);

/**
 * Whether the phone has joined a network, also one that leads nowhere. It is false until the platform's first report.
 */
export const isTerhubung = (): boolean => useNetStore.getState().isConnected;
export const useTerhubung = (): boolean => useNetStore(isTerhubung);

/** Whether a request is worth a try: false only when the network is known to be down. */
export function adaJaringan(): boolean {
  return useNetStore.getState().type === 'unknown' || isOnline();
}
export const useAdaJaringan = (): boolean => useNetStore(adaJaringan);

/**
 * An option for queries that read the phone, or that look at the connection themselves. By default a failed query waits for
 * the network before it tries again, and a spinner turns for that long.
 */
export const TANPA_MENUNGGU = { networkMode: 'always' } as const;

const TUNGGU_JARINGAN_MS = 5000;

/**
 * Resolves when there is a network, or after a while without one. Whoever is woken because of a network needs it: the
 * platform tells this process of it only some moments later.
 */
export async function waitForNetwork(): Promise<void> {
  initNetListener();
  // The phone wakes the app only for a network that works. Android 7 and 8 may have told otherwise in its sleep, and don't take it back.
  if (keadaanJaringan().isInternetReachable === false) useNetStore.setState({ isInternetReachable: null });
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

/**
 * Calls back each time the answer to one of these questions turns from no to yes: by default, when a network that was known to be
 * down is there again. Returns the function that ends it.
 */
export function onNetworkBack(listener: () => void, ada: () => boolean = adaJaringan): () => void {
  let sebelumnya = ada();
  return useNetStore.subscribe(() => {
    const sekarang = ada();
    const kembali = sekarang && !sebelumnya;
    sebelumnya = sekarang;
    if (kembali) listener();
  });
}
