import { Stack } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { act } from 'react';

import { tapNotice } from '@/platform/notifications/index.node';
import { setRoutes } from '@/platform/route-table/index.node';
import { signIn } from '@/testing/sign-in';

import { SignInGate } from './SignInGate';

const Layout = () => (
  <>
    <Stack />
    <SignInGate />
  </>
);

test('a notice that is tapped before the sign-in opens its screen after it, and not before', () => {
  setRoutes(['(auth)/login', '(app)/index', '(app)/temuan/[id]']);
  const Temuan = jest.fn(() => null);
  const { getPathname } = renderRouter(
    { _layout: Layout, '(auth)/login': () => null, '(app)/index': () => null, '(app)/temuan/[id]': Temuan },
    { initialUrl: '/login' },
  );
  act(() => tapNotice({ deepLink: '/temuan/1' }));
  expect([getPathname(), Temuan.mock.calls]).toEqual(['/login', []]);

  act(() => signIn());
  expect(getPathname()).toBe('/temuan/1');
});
