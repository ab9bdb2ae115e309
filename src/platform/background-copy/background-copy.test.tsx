import { act, renderHook } from '@testing-library/react-native';

import { setAppState } from '@/platform/app-state/index.node';
import { AppWindowContext } from '@/platform/app-window';
import { advance, stopClock } from '@/testing/clock';

import { useBackgroundCopy } from './index';

/** Work that is unsaved until its user leaves it, and notes what becomes of its copy. */
function openWork() {
  stopClock();
  let change = (_isUrgent: boolean) => {};
  let text = '';
  const steps: string[] = [];
  const work = {
    subscribe(listener: typeof change) {
      change = listener;
      return () => void (change = () => {});
    },
    isUnsaved: (isLeft: boolean) => !isLeft,
  };
  const note = (step: string) => Promise.resolve(void steps.push(step));
  const copy = { write: (isOpen: boolean) => note(`${text}${isOpen ? '' : ', offered'}`), end: () => note('ended') };
  const appWindow = { isOpen: true };
  const { unmount } = renderHook(() => useBackgroundCopy(work, () => copy), {
    wrapper: ({ children }) => <AppWindowContext value={appWindow}>{children}</AppWindowContext>,
  });
  async function type(letter: string, { isUrgent = false } = {}) {
    text += letter;
    change(isUrgent);
    await advance();
  }
  return { appWindow, steps, type, unmount };
}

afterEach(() => {
  setAppState('active');
  jest.useRealTimers();
});

test('a copy is written with the first change, within three seconds of any other, and at once where timers may be held', async () => {
  const { steps, type, unmount } = openWork();
  await type('a');
  await type('b');
  await advance(2000);
  await type('c');
  expect(steps).toEqual(['a']);
  await advance(1000);
  expect(steps).toEqual(['a', 'abc']);
  await type('d', { isUrgent: true });
  await type('e');
  act(() => setAppState('background'));
  await advance();
  await type('f');
  expect(steps.slice(2)).toEqual(['abcd', 'abcde', 'abcdef']);
  unmount();
  await advance();
  expect(steps.at(-1)).toBe('ended');
});

test('a copy stays and is offered when a sign-out takes the work away', async () => {
  const { appWindow, steps, type, unmount } = openWork();
  await type('a');
  appWindow.isOpen = false;
  unmount();
  await advance();
  expect(steps).toEqual(['a', 'a, offered']);
});
