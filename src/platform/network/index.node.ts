import type { Network, NetworkState } from './types';

let state: NetworkState = { isConnected: true, isInternetReachable: true, type: 'wifi' };
const listeners = new Set<(state: NetworkState) => void>();

export const network: Network = {
  subscribe(listener) {
    listeners.add(listener);
    listener(state);
    return () => listeners.delete(listener);
  },
};

export function setNetworkState(next: Partial<NetworkState>): void {
  state = { ...state, ...next };
  listeners.forEach((listener) => listener(state));
}
