import { Platform } from 'react-native';

import { setAppState } from '../app-state/index.node';
import type * as Phone from './index';

let mockTell = (_: object) => {};
jest.mock('@react-native-community/netinfo', () => ({
  addEventListener(handler: typeof mockTell) {
    mockTell = handler;
    return () => {};
  },
}));

const REACHABLE = { type: 'cellular', isConnected: true, isInternetReachable: true };

function listen(version: number) {
  jest.spyOn(Platform, 'Version', 'get').mockReturnValue(version);
  const heard: (boolean | null)[] = [];
  const { network } = jest.requireActual<typeof Phone>('./index.ts');
  const stop = network.subscribe(({ isInternetReachable }) => void heard.push(isInternetReachable));
  return { heard, stop };
}

test.each([
  ['Android 8 has kept the network from the app', 27, { isInternetReachable: false }, [true, false, null]],
  ['Android 8 has lost its network', 27, { isConnected: false, isInternetReachable: false }, [true, false]],
  ['Android 9 has a network without internet', 28, { isInternetReachable: false }, [true, false]],
])('after a sleep in which %s, the internet counts as the last one of these', (_, version, slept, expected) => {
  const { heard, stop } = listen(version);
  mockTell(REACHABLE);
  setAppState('background');
  mockTell({ ...REACHABLE, ...slept });
  setAppState('active');
  stop();
  expect(heard).toEqual(expected);
});

test.each([
  [27, null],
  [28, false],
])('a VPN that the library calls dead on Android API %i counts as %s', (version, expected) => {
  const { heard, stop } = listen(version);
  mockTell({ type: 'vpn', isConnected: true, isInternetReachable: false });
  stop();
  expect(heard).toEqual([expected]);
});
