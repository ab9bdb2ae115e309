import * as v from 'valibot';

import { setAppState } from '@/platform/app-state/index.node';
import { registered, runTask, scheduler } from '@/platform/background-task/index.node';
import type * as Phone from '@/platform/background-task/index.node';
import { databaseFaults } from '@/platform/database/index.node';
import { secrets } from '@/platform/secure-store/index.node';
import { initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import { MINUTE_MS } from '@/shared/util/durasi';
import { queueMutation } from '@/testing/outbox-rows';
import { openSession, withStandIn } from '@/testing/stand-in';

import { mutation } from '../../server/core/mutation';
import {
  BACKGROUND_SYNC_TASK as TASK,
  registerBackgroundSync,
  runSoonAfterLeaving,
  unregisterBackgroundSync,
} from './background-task';
import type * as Task from './background-task';

const CHANGE = '0194f0c2-7a1b-7000-8000-000000000001';

const standIn = withStandIn({ extra: [mutation('uji.ubah', { payload: v.unknown() }, () => {})] });

afterEach(() => jest.restoreAllMocks());
afterAll(resetDbConnection);

test('a run without screens sends what is due; one that cannot is told to the phone', async () => {
  const { server } = standIn;
  const { user, secrets: kept } = openSession(server, 'fajar');
  for (const [key, text] of Object.entries(kept)) secrets.set(key, text);

  databaseFaults.add(/user_version/);
  expect(await runTask(TASK)).toBe('failed');
  databaseFaults.clear();

  await initDatabase();
  await queueMutation(user.id, { id: CHANGE, type: 'uji.ubah' });
  expect(await runTask(TASK)).toBe('success');
  expect(server.ledger.applied.map(({ id }) => id)).toEqual([CHANGE]);
});

test('the phone is asked once to wake the app, unless the user forbids it', async () => {
  const restriction = jest.replaceProperty(scheduler, 'isRestricted', true);
  await registerBackgroundSync();
  expect(registered.size).toBe(0);

  restriction.restore();
  await registerBackgroundSync();
  expect([...registered]).toEqual([[TASK, 15]]);
  registered.set(TASK, 60);
  await registerBackgroundSync();
  expect([...registered]).toEqual([[TASK, 60]]);
  await unregisterBackgroundSync();
  expect(registered.size).toBe(0);
});

test('a minute after the app is left comes a run, but never within 15 minutes of the last one', async () => {
  const stop = runSoonAfterLeaving();
  async function leave() {
    await registerBackgroundSync();
    setAppState('background');
    await new Promise((resolve) => setTimeout(resolve));
    setAppState('active');
    return registered.get(TASK);
  }
  await runTask(TASK);
  expect(await leave()).toBe(15);
  jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 15 * MINUTE_MS);
  expect(await leave()).toBe(1);
  stop();
  await unregisterBackgroundSync();
});

test('the app starts also where the phone lacks the native part', async () => {
  jest.resetModules();
  const phone = jest.requireActual<typeof Phone>('@/platform/background-task/index.node');
  phone.scheduler.isInstalled = false;
  const task = jest.requireActual<typeof Task>('./background-task');
  await task.registerBackgroundSync();
  expect(phone.registered.size).toBe(0);
});
