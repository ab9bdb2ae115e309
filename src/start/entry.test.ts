import { runTask } from '@/platform/background-task/index.node';
import { resetDbConnection } from '@/shared/db/sqlite';

import '../../index';

// The phone may start the app for the task alone, and then the router loads no screen.
jest.mock('expo-router/entry', () => ({}));

afterAll(resetDbConnection);

test('the entry file by itself defines the background task', async () => {
  expect(await runTask('dorirur-background-sync')).toBe('success');
});
