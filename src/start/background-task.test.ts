import type * as Phone from '@/platform/background-task/index.node';
import { registered, runTask, scheduler } from '@/platform/background-task/index.node';
import { secrets } from '@/platform/secure-store/index.node';
import { useAuth } from '@/shared/auth/store';
import { getDb, resetDbConnection } from '@/shared/db/sqlite';
import { isOnline } from '@/shared/sync/net';

import type * as Task from './background-task';
import {
  BACKGROUND_SYNC_TASK as TASK,
  langkahSinkron,
  registerBackgroundSync,
  unregisterBackgroundSync,
} from './background-task';

afterEach(() => {
  langkahSinkron.length = 0;
  jest.restoreAllMocks();
});
afterAll(resetDbConnection);

test('a run in a process without screens finds database, network and session ready', async () => {
  secrets.set('dorirur.auth.token', 'token-a');
  secrets.set('dorirur.auth.user', '{"id":"u1"}');
  const found: unknown[] = [];
  langkahSinkron.push(
    async () => found.push(await getDb().all('SELECT id FROM mutation_queue')),
    () => Promise.resolve(found.push(isOnline(), useAuth.getState().sesiServer)),
  );
  expect(await runTask(TASK)).toBe('success');
  expect(found).toEqual([[], true, true]);
});

test('a step that fails ends the run, and the phone is told', async () => {
  const later = jest.fn();
  langkahSinkron.push(() => Promise.reject(new Error('disk penuh')), later);
  expect(await runTask(TASK)).toBe('failed');
  expect(later).not.toHaveBeenCalled();
});

test('the phone is asked once to wake the app, and only for something to do', async () => {
  await registerBackgroundSync();
  expect(registered.size).toBe(0);

  langkahSinkron.push(() => Promise.resolve());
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

test('the app starts also where the phone lacks the native part', async () => {
  jest.resetModules();
  const phone = jest.requireActual<typeof Phone>('@/platform/background-task/index.node');
  phone.scheduler.isInstalled = false;
  const task = jest.requireActual<typeof Task>('./background-task');
  task.langkahSinkron.push(() => Promise.resolve());
  await task.registerBackgroundSync();
  expect(phone.registered.size).toBe(0);
});
