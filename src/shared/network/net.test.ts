import { setNetworkState } from '@/platform/network/index.node';

import { adaJaringan, initNetListener, isOnline, onNetworkBack, waitForNetwork } from './net';

test('before the platform has spoken, only what a person waits for is worth a try', () => {
  expect([isOnline(), adaJaringan()]).toEqual([false, true]);
});

test.each([
  [{ isConnected: true, isInternetReachable: null, type: 'wifi' }, true, true],
  [{ isConnected: true, isInternetReachable: false, type: 'wifi' }, false, false],
  [{ isConnected: true, isInternetReachable: false, type: 'unknown' }, false, true],
  [{ isConnected: false, isInternetReachable: false, type: 'none' }, false, false],
])('%j', (state, online, worthATry) => {
  initNetListener();
  setNetworkState(state);
  expect([isOnline(), adaJaringan()]).toEqual([online, worthATry]);
});

test('the return of the network is told once', () => {
  const returned = jest.fn();
  const stop = onNetworkBack(returned);
  setNetworkState({ isConnected: true, isInternetReachable: null, type: 'cellular' });
  setNetworkState({ isInternetReachable: true });
  expect(returned).toHaveBeenCalledTimes(1);
  setNetworkState({ isInternetReachable: false });
  stop();
  setNetworkState({ isInternetReachable: true });
  expect(returned).toHaveBeenCalledTimes(1);
});

test('waiting for a network ends when it is there, and after a while without one', async () => {
  jest.useFakeTimers();
  setNetworkState({ isConnected: false });
  const ended = jest.fn();
  void waitForNetwork().then(ended);
  await jest.advanceTimersByTimeAsync(4999);
  expect(ended).not.toHaveBeenCalled();
  await jest.advanceTimersByTimeAsync(1);
  expect(ended).toHaveBeenCalledTimes(1);

  const waiting = waitForNetwork();
  setNetworkState({ isConnected: true });
  await waiting;
  await waitForNetwork();
});

test('whoever is woken because of a network is online at once, also where Android 8 called it dead in his sleep', () => {
  setNetworkState({ isConnected: true, isInternetReachable: false });
  void waitForNetwork();
  expect(isOnline()).toBe(true);
});
