import type * as Env from '@/config/env';
import type * as CrashReports from '@/platform/crash-reports/index.node';
import type * as Http from '@/shared/api/http';
import { stopClock } from '@/testing/clock';

import type * as Log from './log';
import type * as Sentry from './sentry';
import type * as SyncBreadcrumb from './sync-breadcrumb';

/** As the app loads it; the library itself keeps its state beside the modules. */
function loadApp(sentryDsn?: string) {
  jest.resetModules();
  Reflect.deleteProperty(globalThis, '__SENTRY__');
  jest.replaceProperty(jest.requireActual<typeof Env>('@/config/env').env, 'sentryDsn', sentryDsn);
  return {
    ...jest.requireActual<typeof CrashReports>('@/platform/crash-reports/index.node'),
    ...jest.requireActual<typeof Http>('@/shared/api/http'),
    ...jest.requireActual<typeof Log>('./log'),
    ...jest.requireActual<typeof Sentry>('./sentry'),
    ...jest.requireActual<typeof SyncBreadcrumb>('./sync-breadcrumb'),
  };
}

const DSN = 'http://kunci@127.0.0.1/1';
const turn = () => new Promise((resolve) => setImmediate(resolve));

beforeEach(() => stopClock());
afterEach(() => jest.useRealTimers());

test('the library comes after the first screen and is told what happened before', async () => {
  const app = loadApp(DSN);
  app.setSyncUserScope({ id: 'u1', ulpKey: 'KUTA' });
  app.initSentry();
  for (let i = 1; i <= 120; i += 1) app.log.warn('API error', { status: 500, ke: i });
  app.log.error('Gagal init database', new Error('disk penuh'), { dbName: 'dorirur.db' });
  jest.advanceTimersByTime(4999);
  await turn();
  expect(app.sentReports).toEqual([]);

  jest.advanceTimersByTime(1);
  await turn();
  expect(app.sentReports).toMatchObject([
    {
      exception: { values: [{ type: 'Error', value: 'disk penuh' }] },
      extra: { log: 'Gagal init database', dbName: 'dorirur.db' },
      user: { id: 'u1' },
      tags: { 'user.ulp_key': 'KUTA', 'user.up3_key': 'unknown', 'user.role': 'unknown' },
    },
  ]);
  const trail = app.sentReports[0]!.breadcrumbs!;
  expect(trail).toHaveLength(99);
  expect(trail.slice(-2)).toMatchObject([
    { category: 'log', level: 'warning', message: 'API error', data: { status: 500, ke: 120 } },
    { category: 'log', level: 'error', message: 'Gagal init database' },
  ]);

  app.clearSyncUserScope();
  app.log.error('gagal', { error: 'tanpa jejak', token: 'rahasia' });
  await turn();
  const last = app.sentReports[1];
  expect(last).toMatchObject({ exception: { values: [{ value: 'tanpa jejak' }] }, user: {} });
  expect(JSON.stringify(last)).not.toMatch(/rahasia|u1|KUTA|unknown/);
});

test('a failure that ends the app is reported before it does', async () => {
  const app = loadApp(DSN);
  app.initSentry();
  await Promise.all([app.throwUncaught(new Error('layar pertama')), jest.advanceTimersByTimeAsync(100)]);
  expect(app.sentReports).toMatchObject([{ exception: { values: [{ value: 'layar pertama' }] } }]);
});

test('a missing network is no fault to report', async () => {
  const app = loadApp(DSN);
  app.initSentry();
  const request = { method: 'GET', path: '/api/me', headers: new Headers() };
  app.log.error('gagal', new app.HttpError('Network request failed', request));
  app.log.error('gagal', new app.HttpError('Status 500', request, { status: 500, data: null }));
  await jest.advanceTimersByTimeAsync(5000);
  await turn();
  expect(app.sentReports).toMatchObject([{ exception: { values: [{ value: 'Status 500' }] } }]);
});

test('a build without an address for reports sends none', async () => {
  const app = loadApp();
  app.initSentry();
  app.log.error('gagal', new Error('x'));
  await app.throwUncaught(new Error('x'));
  jest.advanceTimersByTime(5000);
  await turn();
  expect(app.sentReports).toEqual([]);
});
