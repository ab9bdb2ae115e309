import type { UntilAlone } from './types';

test("a browser that may store nothing isn't taken for one with a second tab", async () => {
  const refuse = () => Promise.reject(new DOMException('Access to the Locks API is denied.', 'SecurityError'));
  const navigator = { vendor: 'Google Inc.', locks: { request: refuse } };
  Object.defineProperty(globalThis, 'navigator', { configurable: true, value: navigator });
  const { untilAlone } = jest.requireActual<{ untilAlone: UntilAlone }>('./index.web');
  await untilAlone();
});
