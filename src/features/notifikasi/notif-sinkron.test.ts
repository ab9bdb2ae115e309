import { hapusMutasi } from '@/features/sync-status/perbaikan/antrean';
import { setAppState } from '@/platform/app-state/index.node';
import { databaseFaults } from '@/platform/database/index.node';
import { noticeCenter, notificationFaults, presentationOf } from '@/platform/notifications/index.node';
import { getDb, initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import { linkQueues } from '@/shared/sync/link-queues';
import { queueMutation, queuePhoto } from '@/testing/outbox-rows';

import { requestNotificationPermission, startSyncNotifications } from './notif-sinkron';

let stop: () => void;

/** So many rows wait, of two people and in both queues. Their times number them. */
async function fillQueues(count: number) {
  databaseFaults.clear();
  await getDb().run('DELETE FROM mutation_queue');
  await getDb().run('DELETE FROM foto_upload_queue');
  for (let created_at = 0; created_at < count; created_at++) {
    await (created_at % 2 ? queuePhoto('u1', { created_at }) : queueMutation('u2', { created_at }));
  }
}

/** So many of the rows are left, or they have come to a different end. */
async function setQueues(state: number | 'refused' | 'unreadable') {
  if (state === 'unreadable') return databaseFaults.add(/mutation_queue/);
  databaseFaults.clear();
  const kept = state === 'refused' ? 0 : state;
  if (state === 'refused') await queueMutation('u1', { created_at: -1, status: 'failed_permanent' });
  await getDb().run('DELETE FROM mutation_queue WHERE created_at >= ?', [kept]);
  await getDb().run('DELETE FROM foto_upload_queue WHERE created_at >= ?', [kept]);
}

/** One state when the user leaves the app, and one for each check after that. */
async function leaveWith(first: number, ...later: Parameters<typeof setQueues>[0][]) {
  await fillQueues(first);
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

test('photos that are deleted together with their refused edit are not told as sent', async () => {
  await fillQueues(0);
  await queueMutation('u1', { id: 'edit', status: 'failed_permanent' });
  for (const id of ['a', 'b']) await queuePhoto('u1', { id, added_by_mutation: 'edit' });
  setAppState('background');
  await jest.advanceTimersByTimeAsync(0);
  await getDb().run('DELETE FROM mutation_queue');
  await jest.advanceTimersByTimeAsync(30_000);
  expect(noticeCenter.shown).toEqual([]);
});

test('photos that the officer gives up with their refused report are not told as sent, and hide no delivery before', async () => {
  await fillQueues(3);
  const ofRefused = { resource_id: 't2', created_at: -1 };
  await queueMutation('u1', { ...ofRefused, id: 'ditolak', type: 'temuan.create', status: 'failed_permanent' });
  await queueMutation('u1', { ...ofRefused, type: 'temuan.workflow_transition', status: 'dropped' });
  for (const id of ['a', 'b']) await queuePhoto('u1', { id, resource_client_id: 't2', created_at: -1 });
  setAppState('background');
  await jest.advanceTimersByTimeAsync(0);
  await setQueues(0);
  await jest.advanceTimersByTimeAsync(30_000);

  linkQueues();
  expect(await hapusMutasi('ditolak')).toBe(true);
  await jest.advanceTimersByTimeAsync(30_000);
  expect(noticeCenter.shown.map(({ body }) => body)).toEqual(['3 item berhasil dikirim ke server.']);
});

test('with the screen off no timer runs, and the notice comes when the last item has gone', async () => {
  await leaveWith(3);
  for (const left of [2, 1, 0]) {
    await jest.advanceTimersByTimeAsync(0);
    await setQueues(left);
  }
  await jest.advanceTimersByTimeAsync(0);
  expect(noticeCenter.shown.map(({ body }) => body)).toEqual(['3 item berhasil dikirim ke server.']);
});

test('a user who sees the app is told nothing, and one watcher is enough', async () => {
  expect(startSyncNotifications()).toBe(stop);
  await fillQueues(5);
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
