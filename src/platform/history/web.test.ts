import type { holdBack } from './install.web';

let done: string[];
let browser: EventTarget;
/** Stands for an open sheet, which the Escape key closes. */
let layer: boolean;
let hold: typeof holdBack;
const routerHeard = jest.fn();

const arrive = () => browser.dispatchEvent(new Event('popstate'));

beforeEach(() => {
  jest.useFakeTimers();
  done = [];
  layer = false;
  browser = new EventTarget();
  const write = (_state: unknown, _title: string, address: string) => done.push(address);
  Object.assign(globalThis, {
    history: { go: (steps: number) => done.push(`go ${steps}`), pushState: write, replaceState: write },
    addEventListener: browser.addEventListener.bind(browser),
    document: { querySelector: () => layer || null, dispatchEvent: ({ type }: Event) => (layer = type !== 'keyup') },
    KeyboardEvent: Event,
  });
  jest.isolateModules(() => (hold = jest.requireActual<{ holdBack: typeof holdBack }>('./install.web').holdBack));
  browser.addEventListener('popstate', routerHeard.mockClear());
});

afterEach(() => {
  jest.useRealTimers();
  Reflect.deleteProperty(globalThis, 'document');
});

test('an address that is written during a slow step back waits for it, and the router does not hear of that step', () => {
  history.go(-1);
  history.replaceState(null, '', '/baru');
  expect(done).toEqual(['go -1']);
  arrive();
  expect(done).toEqual(['go -1', '/baru']);
  expect(routerHeard).not.toHaveBeenCalled();
});

test("a step that comes in time, and the user's own, reach the router", () => {
  history.go(-1);
  arrive();
  arrive();
  expect(routerHeard).toHaveBeenCalledTimes(2);
});

test("a user's step back closes the top layer, then asks the screen, and leaves it only without either", () => {
  const ask = jest.fn();
  const release = hold(ask);
  layer = true;
  arrive();
  expect([layer, ask.mock.calls.length, done]).toEqual([false, 0, ['go 1']]);
  arrive();
  arrive();
  expect([ask.mock.calls.length, done]).toEqual([1, ['go 1', 'go 1']]);
  arrive();
  expect(routerHeard).not.toHaveBeenCalled();
  release();
  arrive();
  expect(routerHeard).toHaveBeenCalledTimes(1);
});

test('what takes a held step may itself go back, once the browser has given that step up', () => {
  const navigation = Object.assign(new EventTarget(), { currentEntry: { index: 3 } });
  Object.assign(globalThis, { navigation });
  jest.isolateModules(() => (hold = jest.requireActual<{ holdBack: typeof holdBack }>('./install.web').holdBack));
  Reflect.deleteProperty(globalThis, 'navigation');
  hold(() => history.go(-1));
  const step = { navigationType: 'traverse', userInitiated: true, destination: { index: 2 } };
  const event = Object.assign(new Event('navigate', { cancelable: true }), step);
  navigation.dispatchEvent(event);
  expect([event.defaultPrevented, done]).toEqual([true, []]);
  jest.runOnlyPendingTimers();
  expect(done).toEqual(['go -1']);
});

test('a step that leads nowhere does not hold the address for ever', () => {
  history.go(-9);
  history.pushState(null, '', '/baru');
  jest.advanceTimersByTime(5000);
  expect(done).toEqual(['go -9', '/baru']);
});
