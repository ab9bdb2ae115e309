import { setAppState } from '@/platform/app-state/index.node';
import { secrets } from '@/platform/secure-store/index.node';
import { useDialogs } from '@/shared/ui/dialog/dialog';
import { MINUTE_MS } from '@/shared/util/durasi';
import { startApp } from '@/testing/session-app';
import { withStandIn } from '@/testing/stand-in';
import { until } from '@/testing/until';

import { daftarAkunTersimpan, verifyOffline } from './offline-auth';
import { revalidateSessionNow, startSessionRevalidation } from './revalidation';
import { session } from './session';
import { useAuth } from './store';

const standIn = withStandIn();
let app: Awaited<ReturnType<typeof startApp>>;

const answerWith = (body: object | null, status = 200) =>
  standIn.server.fail({ path: '/api/me', how: { status, body } });

beforeEach(async () => {
  useDialogs.setState({ waiting: [] });
  app = await startApp(standIn.server.url);
  await useAuth.getState().login('eko', 'lapangan');
  await until(async () => (await daftarAkunTersimpan()).length === 1);
});
afterEach(async () => {
  jest.restoreAllMocks();
  await useAuth.getState().logout({ hapusKredensialOffline: true });
  await app.end();
});

test.each([
  ['an answer without an account', 200, null, /^Login Anda tidak berlaku/],
  ['another account', 200, { id: 'lain', isActive: true }, /^Login Anda tidak berlaku/],
  ['a closed account', 200, { isActive: false }, /^Akun Anda dinonaktifkan/],
  ['the refusal of a closed account', 403, { message: 'Account Inactive' }, /^Akun Anda dinonaktifkan/],
])('%s ends the session and its offline sign-in, and the user is told', async (_what, status, body, told) => {
  answerWith(body, status);
  await revalidateSessionNow();
  expect(useAuth.getState()).toMatchObject({ user: null, sesiServer: false });
  expect(await daftarAkunTersimpan()).toEqual([]);
  expect(useDialogs.getState().waiting).toEqual([expect.objectContaining({ message: expect.stringMatching(told) })]);
});

test.each([
  ['the page of a public Wi-Fi', 'html'],
  ['the answer of a gateway, without a body', { status: 200, body: '' }],
  ['an object that is no account', { status: 200, body: { status: 'pemeliharaan' } }],
  ['a server in trouble', { status: 500 }],
  ['a broken connection', 'drop-before'],
] as const)('%s says nothing about the session', async (_what, how) => {
  const { user } = useAuth.getState();
  standIn.server.fail({ path: '/api/me', how });
  await revalidateSessionNow();
  expect(useAuth.getState()).toMatchObject({ user, sesiServer: true });
});

test.each([undefined, 'PERAN_BARU'])('a new unit is taken over everywhere, also beside the role %p', async (role) => {
  const { id } = useAuth.getState().user!;
  answerWith({ id, isActive: true, role, ulp: 'Mandiga' });
  await revalidateSessionNow();
  const changed = { id, name: 'Eko Prasetyo', role: 'TL_ULP', ulp: 'Mandiga', up3: null, subUlp: null };
  expect(useAuth.getState().user).toMatchObject(changed);
  expect(await session.getUser()).toMatchObject(changed);
  expect(secrets.get('dorirur.auth.offline.multi')).toContain('"ulp":"Mandiga"');
});

test('a corrected address is taken over, and opens the phone without a signal too', async () => {
  const { id } = useAuth.getState().user!;
  answerWith({ id, isActive: true, email: 'Eko.Baru@kantor.example' });
  await revalidateSessionNow();
  expect(useAuth.getState().user).toMatchObject({ email: 'Eko.Baru@kantor.example', role: 'TL_ULP' });
  expect(await verifyOffline('eko.baru@kantor.example', 'lapangan')).toMatchObject({ id });
});

test('a phone that couldn’t be registered for notices after the sign-in is registered at the next check', async () => {
  const { server } = standIn;
  const tries = () => server.ledger.received.filter(({ path }) => path === '/api/push/token');
  await until(() => tries().length > 0);
  await useAuth.getState().logout();
  await until(() => server.state.pushTokens.length === 0);
  server.ledger.received.length = 0;
  server.fail({ path: '/api/push/token', method: 'POST', how: 'drop-before' });
  await useAuth.getState().login('eko', 'lapangan');
  await until(() => tries().length > 0);
  expect(server.state.pushTokens).toEqual([]);
  await revalidateSessionNow();
  await until(() => server.state.pushTokens.length === 1);
});

test('a sign-out while the answer is taken over is not undone', async () => {
  const { user, logout } = useAuth.getState();
  answerWith({ id: user!.id, ulp: 'Mandiga' });
  const read = session.getToken;
  let signOut: Promise<void> | undefined;
  jest.spyOn(session, 'getToken').mockImplementation(async () => {
    const token = await read();
    // The request itself has read it before.
    if (standIn.asked().includes('/api/me') && !signOut) {
      signOut = logout();
      await new Promise((resolve) => setTimeout(resolve, 40));
    }
    return token;
  });
  await revalidateSessionNow();
  await signOut;
  expect([useAuth.getState().user, await session.getUser(), await read()]).toEqual([null, null, null]);
});

test('checks come five seconds after the start, and then on a return after a quarter of an hour', async () => {
  jest.useFakeTimers({ doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask', 'performance'] });
  // Whatever the tests before have checked is long ago.
  jest.setSystemTime(Date.now() + 60 * MINUTE_MS);
  const request = jest.spyOn(app.apiClient, 'get');
  const returnAfter = async (minutes: number) => {
    await Promise.all(request.mock.results.map(({ value }) => value as Promise<unknown>));
    await new Promise((resolve) => setImmediate(resolve));
    jest.setSystemTime(Date.now() + minutes * MINUTE_MS);
    setAppState('background');
    setAppState('active');
  };
  const stop = startSessionRevalidation();
  expect(startSessionRevalidation()).toBe(stop);
  jest.advanceTimersByTime(4999);
  expect(request).toHaveBeenCalledTimes(0);
  jest.advanceTimersByTime(1);
  expect(request).toHaveBeenCalledTimes(1);
  await returnAfter(10);
  expect(request).toHaveBeenCalledTimes(1);
  await returnAfter(6);
  expect(request).toHaveBeenCalledTimes(2);
  stop();
  await returnAfter(16);
  expect(request).toHaveBeenCalledTimes(2);
  jest.useRealTimers();
});
