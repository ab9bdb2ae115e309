import type { Network, NetworkState } from './types';

/** A browser knows when there is certainly no network, and nothing more. */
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
