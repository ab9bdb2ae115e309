/*
 * Checks when the polling hook calls its function, on fake timers and at an interval of 1500 ms.
 * One test runs it in a real stack, where another screen can cover the polling one; the other runs
 * it without a navigator, where only new props and unmounting act on it. Both count calls of
 * mocks, and the poll at mount is the first.
 */
import { act, render, screen } from '@testing-library/react-native';
import { router, Stack, type Href } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { Text } from 'react-native';

import { advance } from '@/testing/clock';

import { useLayarFokusAman, usePolling } from './polling';

beforeEach(() => jest.useFakeTimers());

test('a covered screen stops polling, and polls at once when it is seen again', async () => {
  const poll = jest.fn();
  const Daftar = () => {
    usePolling(poll, 1500, { pauseWhenBlurred: true });
    return <Text>{useLayarFokusAman() ? 'terlihat' : 'tertutup'}</Text>;
  };
  renderRouter({ _layout: () => <Stack />, index: Daftar, detail: () => null });
  await advance(1500);
  // One call at mount and one after 1500 ms.
  expect(poll).toHaveBeenCalledTimes(2);

  act(() => router.push('/detail' as Href));
  await advance(10_000);
  expect(poll).toHaveBeenCalledTimes(2);

  act(() => router.back());
  // The clock hasn't moved since the screen came back, so this third call can't come from the
  // interval.
  expect(poll).toHaveBeenCalledTimes(3);
  expect(screen.getByText('terlihat')).toBeTruthy();
});

test('outside a navigator too, each run calls the function of the latest render', async () => {
  const Lencana = ({ poll, resetKey }: { poll: () => void; resetKey: string }) => {
    usePolling(poll, 1500, { pauseWhenBlurred: true, resetKey });
    return null;
  };
  const [first, second, third] = [jest.fn(), jest.fn(), jest.fn()];
  const { rerender, unmount } = render(<Lencana poll={first} resetKey="a" />);
  expect(first).toHaveBeenCalledTimes(1);

  // A new function alone starts no poll: the next tick calls it. A new `resetKey`, as further
  // below, polls at once.
  rerender(<Lencana poll={second} resetKey="a" />);
  expect(second).not.toHaveBeenCalled();
  await advance(1500);
  expect([first, second].map((poll) => poll.mock.calls.length)).toEqual([1, 1]);

  rerender(<Lencana poll={third} resetKey="b" />);
  expect(third).toHaveBeenCalledTimes(1);
  unmount();
  await advance(10_000);
  expect(third).toHaveBeenCalledTimes(1);
});
