import { router, Slot, type Href } from 'expo-router';
import { renderRouter, waitFor } from 'expo-router/testing-library';
import { act } from 'react';
import { create } from 'zustand';

import { LapisanHitam } from '@/components/camera/LapisanHitam';
import { tapNotice } from '@/platform/notifications/index.node';
import { setRoutes } from '@/platform/route-table/index.node';
import { enqueueMutation } from '@/shared/mutation-queue/queue/enqueue';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';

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

test('what is tapped while the camera covers a form opens once that is closed, or it could never be closed again', async () => {
  setRoutes(['index', 'temuan/[id]']);
  const useCamera = create(() => ({ visible: true }));
  const Form = () => (
    <LapisanHitam visible={useCamera().visible} onClose={() => {}}>
      {null}
    </LapisanHitam>
  );
  const { getPathname } = renderRouter({ _layout: Layout, index: Form, 'temuan/[id]': () => null });
  for (const id of [1, 2]) act(() => tapNotice({ deepLink: `/temuan/${id}` }));
  expect(getPathname()).toBe('/');
  act(() => useCamera.setState({ visible: false }));
  await waitFor(() => expect(getPathname()).toBe('/temuan/2'));
  act(() => router.back());
  expect(getPathname()).toBe('/temuan/1');
});

test('the reminder of a task opens what the task needs now, not the form that it named', async () => {
  await emptyPhone();
  signIn({ id: 'u1', role: 'HAR_ROW' });
  await enqueueMutation({
    type: 'eksekusi_row.create',
    resourceType: 'eksekusi_row',
    resourceId: 'r1',
    payload: { workOrderId: 'wo1' },
  });
  setRoutes(['index', 'work-order/[id]', 'eksekusi-row/create']);
  const screens = { 'work-order/[id]': () => null, 'eksekusi-row/create': () => null };
  const { getPathname } = renderRouter({ _layout: Layout, index: () => null, ...screens });
  act(() => tapNotice({ fokus: 1, rute: '/eksekusi-row/create?workOrderId=wo1' }, 'fokus:tenggat:WO:wo1'));
  await waitFor(() => expect(getPathname()).toBe('/work-order/wo1'));
});

test('a reminder of the work whose form is being filled in opens no second, empty form over it', async () => {
  await emptyPhone();
  signIn({ id: 'u1', role: 'HAR_ROW' });
  setRoutes(['index', 'eksekusi-row/create']);
  const screens = { index: () => null, 'eksekusi-row/create': () => null };
  const formOf = (temuan: string) => `/eksekusi-row/create?fromTemuan=${temuan}&fokus=1`;
  const { getPathname, getSearchParams } = renderRouter({ _layout: Layout, ...screens });
  act(() => router.push(`${formOf('t1')}&fokusLat=-3.3&fokusLng=114.6` as Href));
  for (const id of ['t1', 't2']) act(() => tapNotice({ fokus: 1, rute: formOf(id) }, `fokus:tenggat:TEMUAN:${id}`));
  await waitFor(() => expect(getSearchParams()).toMatchObject({ fromTemuan: 't2' }));

  act(() => router.back());
  expect(getSearchParams()).toMatchObject({ fromTemuan: 't1' });
  act(() => router.back());
  expect(getPathname()).toBe('/');
});

test('the reminder of a running patrol opens nothing over the form of its next result', () => {
  setRoutes(['index', 'inspeksi-rutin/sesi', 'inspeksi-rutin/hasil']);
  const screens = { index: () => null, 'inspeksi-rutin/sesi': () => null, 'inspeksi-rutin/hasil': () => null };
  const { getPathname } = renderRouter({ _layout: Layout, ...screens });
  const remind = () => act(() => tapNotice({ fokus: 1, rute: '/inspeksi-rutin/sesi?tier=1' }, 'fokus:sesi:2026-12-25'));
  remind();
  expect(getPathname()).toBe('/inspeksi-rutin/sesi');
  act(() => router.push('/inspeksi-rutin/hasil?tier=1'));
  remind();
  expect(getPathname()).toBe('/inspeksi-rutin/hasil');
  act(() => router.back());
  remind();
  act(() => router.back());
  expect(getPathname()).toBe('/');
});
