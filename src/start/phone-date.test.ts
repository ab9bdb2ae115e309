import type * as Env from '@/config/env';
import type * as AppState from '@/platform/app-state/index.node';
import type * as Client from '@/shared/api/client';
import type * as Dialogs from '@/shared/ui/dialog/dialog';
import { DAY_MS } from '@/shared/util/durasi';
import { stopClock } from '@/testing/clock';
import { withStandIn } from '@/testing/stand-in';
import { until } from '@/testing/until';

import type * as PhoneDate from './phone-date';

const TODAY = Date.parse('2026-08-12T09:00:00+08:00');
let serverTime = TODAY;
const standIn = withStandIn({ now: () => serverTime });

/** The app, started anew on the same phone. */
function startApp() {
  jest.resetModules();
  const app = {
    ...jest.requireActual<typeof Env>('@/config/env'),
    ...jest.requireActual<typeof Client>('@/shared/api/client'),
    ...jest.requireActual<typeof AppState>('@/platform/app-state/index.node'),
    ...jest.requireActual<typeof Dialogs>('@/shared/ui/dialog/dialog'),
    ...jest.requireActual<typeof PhoneDate>('./phone-date'),
  };
  Object.assign(app.env, { apiUrl: standIn.server.url });
  const stop = app.watchPhoneDate();
  return {
    stop,
    /** The server refuses it, since nobody is signed in. That tells the time too. */
    ask: () => app.apiClient.get('/api/me').catch(() => {}),
    said: () => app.useDialogs.getState().waiting.map(({ title, message }) => `${title}: ${message}`),
    /** The user has been in the phone's settings. */
    setDate(date: number) {
      app.setAppState('background');
      jest.setSystemTime(date);
      app.setAppState('active');
    },
  };
}

beforeEach(() => {
  serverTime = TODAY;
  stopClock(TODAY);
});
afterEach(() => jest.useRealTimers());

test('a phone that starts with its factory’s date says so, also without a signal, until the date is right', async () => {
  const before = startApp();
  await before.ask();
  before.stop();

  jest.setSystemTime(new Date('2024-01-01T08:00:00+08:00'));
  const { said, setDate, stop } = startApp();
  await until(() => said().length > 0);
  expect(said()).toEqual([expect.stringMatching(/^Tanggal HP salah: HP ini menunjukkan Senin, 1 Januari 2024\./)]);
  setDate(TODAY - 2 * DAY_MS);
  expect(said()).toEqual([expect.stringContaining('Senin, 10 Agustus 2026')]);
  setDate(TODAY - DAY_MS);
  expect(said()).toEqual([]);
  stop();
});

test('only the server tells the date, and its next answer corrects a wrong one', async () => {
  const { ask, said, stop } = startApp();
  serverTime = TODAY + 3 * DAY_MS;
  for (const how of ['html', { status: 200, body: '' }, { status: 200, body: null }] as const) {
    standIn.server.fail({ path: '/api/me', how });
    await ask();
    expect(said()).toEqual([]);
  }
  await ask();
  expect(said()).toHaveLength(1);
  serverTime = TODAY;
  await ask();
  expect(said()).toEqual([]);
  stop();
});
