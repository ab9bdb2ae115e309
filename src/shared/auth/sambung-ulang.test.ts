import { setAppState } from '@/platform/app-state/index.node';
import { stopClock } from '@/testing/clock';
import { startApp } from '@/testing/session-app';
import { withStandIn } from '@/testing/stand-in';
import { until } from '@/testing/until';

import { daftarAkunTersimpan } from './offline-auth';
import { startSambungUlangOtomatis } from './sambung-ulang';
import { useAuth } from './store';

const standIn = withStandIn();

test('an offline session tries again when the network returns, when the app does, and every minute', async () => {
  const app = await startApp(standIn.server.url);
  const { login, logout } = useAuth.getState();
  await login('eko', 'lapangan');
  await until(async () => (await daftarAkunTersimpan()).length === 1);
  await logout();
  app.setOnline(false);
  await login('eko', 'lapangan');

  stopClock();
  const sambungUlang = jest.fn(useAuth.getState().sambungUlang);
  useAuth.setState({ sambungUlang });
  /** Waits for the end of the attempt too: one that is running keeps the next from starting. */
  const attempts = async (count: number) => {
    await Promise.allSettled(sambungUlang.mock.results.map(({ value }) => value as Promise<unknown>));
    await new Promise((resolve) => setImmediate(resolve));
    expect(sambungUlang).toHaveBeenCalledTimes(count);
  };
  standIn.server.fail({ path: '/api/auth/sign-in', how: { status: 503 }, times: 2 });
  const stop = startSambungUlangOtomatis();
  jest.advanceTimersByTime(60_000);
  await attempts(0);
  app.setOnline(true);
  app.setOnline(true);
  await attempts(1);
  setAppState('background');
  setAppState('active');
  await attempts(2);
  expect(useAuth.getState().sesiServer).toBe(false);
  jest.advanceTimersByTime(60_000);
  await until(() => useAuth.getState().sesiServer);
  jest.advanceTimersByTime(60_000);
  await attempts(3);

  stop();
  jest.useRealTimers();
  await app.end();
});
