import type * as Phone from './index';

// React Native's own, which its code in C++ and the bundle's `require` call by these names.
jest.requireActual('@react-native/js-polyfills/error-guard');
const { outliveFailures } = jest.requireActual<typeof Phone>('./index.ts');

const fail = (failure: Error) =>
  (ErrorUtils as unknown as { reportFatalError(failure: Error): void }).reportFatalError(failure);

test('once a screen is shown, a failure that nobody caught is told and no longer ends the app', () => {
  const handle = jest.fn();
  ErrorUtils.setGlobalHandler(handle);
  const failure = new Error('tombol');
  fail(failure);
  expect(handle).toHaveBeenLastCalledWith(failure, true);
  outliveFailures();
  fail(failure);
  expect(handle).toHaveBeenLastCalledWith(failure, false);
});
