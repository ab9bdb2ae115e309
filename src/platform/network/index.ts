import NetInfo from '@react-native-community/netinfo';
import { Platform } from 'react-native';

import { appState } from '../app-state';
import type { Network, NetworkState } from './types';

/**
 * Android 7 and 8 keep the network from an app that sleeps. The library then calls it dead, and hears nothing when the app may use it
 * again.
 */
const mayBeOutdated = ({ isConnected, isInternetReachable }: NetworkState) =>
  Number(Platform.Version) < 28 && isConnected && isInternetReachable === false;

export const network: Network = {
  subscribe(listener) {
    let state: NetworkState | undefined;
    const tell = (next: NetworkState) => listener((state = next));
    const stops = [
      NetInfo.addEventListener(({ isConnected, isInternetReachable, type }) =>
        tell({ isConnected: isConnected ?? false, isInternetReachable, type }),
      ),
      appState.subscribe((app) => {
        if (app === 'active' && state && mayBeOutdated(state)) tell({ ...state, isInternetReachable: null });
      }),
    ];
    return () => stops.forEach((stop) => stop());
  },
};
