import NetInfo from '@react-native-community/netinfo';

import type { Network } from './types';

export const network: Network = {
  subscribe: (listener) =>
    NetInfo.addEventListener(({ isConnected, isInternetReachable, type }) =>
      listener({ isConnected: isConnected ?? false, isInternetReachable, type }),
    ),
};
