import { Slot } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { act } from 'react';

import { tapNotice } from '@/platform/notifications/index.node';
import { setRoutes } from '@/platform/route-table/index.node';

import { NotificationTaps } from './NotificationTaps';

const Layout = () => (
  <>
    <Slot />
    <NotificationTaps />
  </>
);

test('a tapped notice opens its screen, also the one that started the app; other links lead nowhere', () => {
  setRoutes(['index', 'temuan/[id]']);
  tapNotice({ deepLink: 'dorirur://temuan/1' });
  const { getPathname } = renderRouter({ _layout: Layout, index: () => null, 'temuan/[id]': () => null });
  expect(getPathname()).toBe('/temuan/1');

  act(() => tapNotice({ deepLink: '/temuan/2' }));
  expect(getPathname()).toBe('/temuan/2');
  for (const deepLink of ['https://contoh.example/temuan/3', '/temuan/3/belum-ada', undefined])
    act(() => tapNotice({ deepLink }));
  expect(getPathname()).toBe('/temuan/2');

  act(() => tapNotice({ fokus: 1, rute: '/temuan/4?fokus=1' }));
  expect(getPathname()).toBe('/temuan/4');
  for (const rute of ['/', '/profile', undefined]) act(() => tapNotice({ fokus: 1, rute, deepLink: '/temuan/1' }));
  expect(getPathname()).toBe('/temuan/4');
});
