import type { Network, NetworkState } from './types';

/** A browser only knows when it has no network, not whether the internet is reachable. */
function read(): NetworkState {
  return navigator.onLine
    ? { isConnected: true, isInternetReachable: null, type: 'other' }
    : { isConnected: false, isInternetReachable: false, type: 'none' };
}

export const network: Network = {
  subscribe(listener) {
    const tell = () => listener(read());
    window.addEventListener('online', tell);
    window.addEventListener('offline', tell);
    tell();
    return () => {
      window.removeEventListener('online', tell);
      window.removeEventListener('offline', tell);
    };
  },
};
