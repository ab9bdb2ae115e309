import NetInfo from '@react-native-community/netinfo';
import { Platform } from 'react-native';

import { appState } from '../app-state';
import type { Network, NetworkState } from './types';

const isOldAndroid = () => Number(Platform.Version) < 28;

/**
 * Android 7 and 8 keep the network from an app that sleeps. The library then calls it dead, and hears nothing when the app may use it
 * again.
 */
const mayBeOutdated = ({ isConnected, isInternetReachable }: NetworkState) =>
  isOldAndroid() && isConnected && isInternetReachable === false;

/** They don't tell how fast a VPN is either, and the library takes each for a dead one. */
const isKnown = (type: string) => !(isOldAndroid() && type === 'vpn');

export const network: Network = {
  subscribe(listener) {
    let state: NetworkState | undefined;
    const tell = (next: NetworkState) => listener((state = next));
    const stops = [
      NetInfo.addEventListener(({ isConnected, isInternetReachable, type }) =>
        tell({
          isConnected: isConnected ?? false,
          isInternetReachable: isKnown(type) ? isInternetReachable : null,
          type,
        }),
      ),
      appState.subscribe((app) => {
        if (app === 'active' && state && mayBeOutdated(state)) tell({ ...state, isInternetReachable: null });
      }),
    ];
    return () => stops.forEach((stop) => stop());
  },
};
