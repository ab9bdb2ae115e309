let done: string[];
let browser: EventTarget;
const routerHeard = jest.fn();

const arrive = () => browser.dispatchEvent(new Event('popstate'));

beforeEach(() => {
  jest.useFakeTimers();
  done = [];
  browser = new EventTarget();
  const write = (_state: unknown, _title: string, address: string) => done.push(address);
  Object.assign(globalThis, {
    history: { go: (steps: number) => done.push(`go ${steps}`), pushState: write, replaceState: write },
    addEventListener: browser.addEventListener.bind(browser),
  });
  jest.isolateModules(() => void jest.requireActual('./install.web'));
  browser.addEventListener('popstate', routerHeard.mockClear());
});

afterEach(() => jest.useRealTimers());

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

test('a step that leads nowhere does not hold the address for ever', () => {
  history.go(-9);
  history.pushState(null, '', '/baru');
  jest.advanceTimersByTime(5000);
  expect(done).toEqual(['go -9', '/baru']);
});
