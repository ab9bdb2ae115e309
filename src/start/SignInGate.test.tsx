import { fireEvent, screen } from '@testing-library/react-native';
import { Stack } from 'expo-router';
import type * as RouterTesting from 'expo-router/testing-library';
import { act } from 'react';

import { useKeluar } from '@/components/form/layar/use-keluar';
import { tapNotice } from '@/platform/notifications/index.node';
import { setRoutes } from '@/platform/route-table/index.node';
import { formDraft } from '@/shared/form/draft';
import { useDraft } from '@/shared/form/use-draft';
import { useForm } from '@/shared/form/use-form';
import { useDialogs } from '@/shared/ui/dialog/dialog';
import { Text } from '@/shared/ui/Text';
import { advance, advanceUntil } from '@/testing/clock';
import { Providers } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { AppLayout } from './AppLayout';
import { SignInGate } from './SignInGate';

// Loaded behind the screens, because loading it replaces the animation library with a mock that lacks parts of it.
const { renderRouter } = jest.requireActual<typeof RouterTesting>('expo-router/testing-library');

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

test('whoever is signed out in the middle of a form gets to the login, and has a draft', async () => {
  const bentuk = {
    title: () => 'Draft',
    toDraft: ({ catatan }: { catatan: string }) => ({ catatan }),
    fromDraft: () => ({}),
  };
  function Isian() {
    const form = useForm({ kind: 'new' }, () => ({ catatan: '' }));
    const draf = useDraft(form, 'kms-row', bentuk);
    useKeluar(form, { rute: 'kms-row', draf });
    return <Text onPress={() => form.change({ catatan: 'dekat parit' })}>isi</Text>;
  }
  signIn();
  const { getPathname } = renderRouter(
    {
      _layout: Layout,
      '(auth)/login': () => null,
      '(app)/_layout': AppLayout,
      '(app)/index': () => null,
      '(app)/kms-row/create': Isian,
    },
    { initialUrl: '/kms-row/create', wrapper: Providers },
  );
  await advance();
  fireEvent.press(screen.getByText('Lanjutkan tanpa data'));
  await advance();
  fireEvent.press(screen.getByText('isi'));
  await advance();
  act(() => signIn(null));
  await advance();
  expect(getPathname()).toBe('/login');
  expect(useDialogs.getState().waiting).toEqual([]);
  await advanceUntil(async () => (await formDraft.count('kms-row', 'u1')) > 0);
});
