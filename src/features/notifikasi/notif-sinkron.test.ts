import { setAppState } from '@/platform/app-state/index.node';
import { databaseFaults } from '@/platform/database/index.node';
import { noticeCenter, notificationFaults, presentationOf } from '@/platform/notifications/index.node';
import { getDb, initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import { queueMutation, queuePhoto } from '@/testing/outbox-rows';

import { requestNotificationPermission, startSyncNotifications } from './notif-sinkron';

let stop: () => void;

/** So many rows wait, of two people and in both queues; or they have come to a different end. */
async function setQueues(state: number | 'refused' | 'unreadable') {
  if (state === 'unreadable') return databaseFaults.add(/mutation_queue/);
  databaseFaults.clear();
  await getDb().run('DELETE FROM mutation_queue');
  await getDb().run('DELETE FROM foto_upload_queue');
  if (state === 'refused') return queueMutation('u1', { status: 'failed_permanent' });
  for (let i = 0; i < state; i++) await (i % 2 ? queuePhoto('u1') : queueMutation('u2'));
}

/** One state when the user leaves the app, and one for each check after that. */
async function leaveWith(first: number, ...later: Parameters<typeof setQueues>[0][]) {
  await setQueues(first);
  setAppState('background');
  for (const state of later) {
    await jest.advanceTimersByTimeAsync(0);
    await setQueues(state);
    await jest.advanceTimersByTimeAsync(30_000);
  }
}

beforeAll(initDatabase);
afterAll(resetDbConnection);
beforeEach(() => {
  jest.useFakeTimers();
  setAppState('active');
  noticeCenter.shown = [];
  stop = startSyncNotifications();
});
afterEach(() => stop());

test('without permission nothing is shown and nobody is asked, until the user switches notices on', async () => {
  await leaveWith(2, 0);
  expect(noticeCenter).toMatchObject({ shown: [], timesAsked: 0 });

  notificationFaults.add(/askPermission/);
  expect(await requestNotificationPermission()).toBe(false);
  notificationFaults.clear();
  expect(await requestNotificationPermission()).toBe(true);
  setAppState('active');
  await leaveWith(2, 0);
  const body = '2 item berhasil dikirim ke server.';
  expect(noticeCenter.shown).toEqual([{ title: 'Sinkron selesai', body, data: { deepLink: '/sync-status' } }]);
});

test.each([
  ['everything sent between two checks', [5, 0], 5],
  ['the rest sent later', [5, 3, 0], 3],
  ['a single item', [1, 0], null],
  ['items that the server refused', [5, 'refused'], null],
  ['queues that cannot be read', [5, 'unreadable'], null],
  ['queues that can be read again', [5, 'unreadable', 0], 5],
] as const)('%s: %j is told as %j', async (_what, [first, ...later], told) => {
  await leaveWith(first, ...later);
  const bodies = noticeCenter.shown.map(({ body }) => body);
  expect(bodies).toEqual(told === null ? [] : [`${told} item berhasil dikirim ke server.`]);
});

test('a user who sees the app is told nothing, and one watcher is enough', async () => {
  expect(startSyncNotifications()).toBe(stop);
  await setQueues(5);
  await jest.advanceTimersByTimeAsync(30_000);
  await setQueues(0);
  await jest.advanceTimersByTimeAsync(30_000);
  stop();
  await leaveWith(5, 0);
  expect(noticeCenter.shown).toEqual([]);
});

test('in front of the user only notices of the server come with banner and sound', () => {
  expect([true, false].map((fromServer) => presentationOf({ fromServer }))).toEqual(['banner', 'list']);
});
