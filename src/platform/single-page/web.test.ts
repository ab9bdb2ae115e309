import type { UntilAlone } from './types';

test("a browser that may store nothing isn't taken for one with a second tab", async () => {
  const refuse = () => Promise.reject(new DOMException('Access to the Locks API is denied.', 'SecurityError'));
  Object.defineProperty(globalThis, 'navigator', { configurable: true, value: { locks: { request: refuse } } });
  const { untilAlone } = jest.requireActual<{ untilAlone: UntilAlone }>('./index.web');
  await untilAlone();
});
