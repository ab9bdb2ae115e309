import { Stack } from 'expo-router';
import { fireEvent, renderRouter, screen } from 'expo-router/testing-library';
import { act } from 'react';

import { tapNotice } from '@/platform/notifications/index.node';
import { setRoutes } from '@/platform/route-table/index.node';
import { advance } from '@/testing/clock';
import { Providers } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { AppLayout } from './AppLayout';
import { SignInGate } from './SignInGate';

const Layout = () => (
  <>
    <Stack />
    <SignInGate />
  </>
);

test('a notice that is tapped before the sign-in opens its screen once the user is in the app, and not before', async () => {
  setRoutes(['(auth)/login', '(app)/index', '(app)/temuan/[id]']);
  const Temuan = jest.fn(() => null);
  const { getPathname } = renderRouter(
    {
      _layout: Layout,
      '(auth)/login': () => null,
      '(app)/_layout': AppLayout,
      '(app)/index': () => null,
      '(app)/temuan/[id]': Temuan,
    },
    { initialUrl: '/login', wrapper: Providers },
  );
  act(() => tapNotice({ deepLink: '/temuan/1' }));
  expect([getPathname(), Temuan.mock.calls]).toEqual(['/login', []]);

  act(() => signIn());
  await advance();
  expect([getPathname(), Temuan.mock.calls]).toEqual(['/', []]);

  fireEvent.press(screen.getByText('Lanjutkan tanpa data'));
  await advance();
  expect(getPathname()).toBe('/temuan/1');
});
