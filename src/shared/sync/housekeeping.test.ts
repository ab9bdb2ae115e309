import { databaseFaults } from '@/platform/database/index.node';
import { files } from '@/platform/files';
import { editedFolder } from '@/platform/image-editor';
import { secrets } from '@/platform/secure-store/index.node';
import { patientPurgeTime } from '@/shared/db/purge-time';
import { insertRow } from '@/shared/db/sql';
import { getDb, initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import { buangHasilLama, catatHasilLama } from '@/shared/media/normalisasi-foto';
import { setLogSink } from '@/shared/monitoring/log';
import { purgeTerminal } from '@/shared/mutation-queue/queue/perawatan';
import { secureStore } from '@/shared/secure/storage';
import { DAY_MS, HOUR_MS, SECOND_MS } from '@/shared/util/durasi';
import { advance, stopClock } from '@/testing/clock';
import { queueMutation, queuePhoto } from '@/testing/outbox-rows';
import { signIn } from '@/testing/sign-in';

import { runQuickPurge, runVacuumIfDue, startHousekeeping } from './housekeeping';

const JAM = 'dorirur.housekeeping.clock';
const TERAKHIR = 'dorirur.housekeeping.lastVacuum';
/** An edited photo that an earlier run of the app has left. */
const LAMA = `${editedFolder}lama.jpg`;
const logged: string[] = [];

beforeAll(async () => {
  setLogSink(({ message }) => void logged.push(message));
  await initDatabase();
  signIn('u1');
});
beforeEach(() => void (logged.length = 0));
afterEach(() => databaseFaults.clear());
afterAll(resetDbConnection);

async function isiHP(): Promise<void> {
  await secureStore.setJSON(JAM, { before: Date.now(), last: Date.now() });
  await queuePhoto('u1', { status: 'success', retain_until: 1, resource_client_id: 't2' });
  await queuePhoto('u1', { status: 'failed', failed_at: 1 });
  await queueMutation('u1', { status: 'dropped' });
  const salinan = { kind: 'temuan', resource_id: 't1', data: '{}', auto_pinned: 0, pinned_at: 0 };
  const times = { last_accessed_at: Date.now(), expires_at: Date.now() + HOUR_MS };
  await insertRow(getDb(), 'offline_downloads', { id: 'a', user_id: 'u1', ...salinan, ...times, expires_at: 1 });
  await insertRow(getDb(), 'offline_downloads', { id: 'b', user_id: 'u2', ...salinan, ...times });
}

// It stands first, because what earlier runs have left is noted only once.
test('a photo that was taken right after the start stays in its form when the clock is put right', async () => {
  await files.writeText(LAMA, 'foto');
  const stop = startHousekeeping();
  await catatHasilLama();
  await files.writeText(`${editedFolder}baru.jpg`, 'foto');
  await buangHasilLama(Date.now() + 90 * DAY_MS);
  stop();
  expect([await files.info(`${editedFolder}baru.jpg`), await files.info(LAMA)]).toEqual([expect.anything(), null]);
});

test('a date that stands a month ahead deletes nothing before a week is over', async () => {
  await files.writeText(LAMA, 'foto');
  stopClock();
  await runQuickPurge();
  const saved = { kind: 'temuan', resource_id: 't1', data: '{}', pinned_at: Date.now(), last_accessed_at: Date.now() };
  await insertRow(getDb(), 'offline_downloads', {
    id: 'a',
    user_id: 'u1',
    expires_at: Date.now() + 9 * DAY_MS,
    ...saved,
  });
  await queueMutation('u1', { status: 'failed_permanent', updated_at: Date.now() });
  await queuePhoto('u1', { status: 'failed', failed_at: Date.now() });
  const clock = Date.now();
  jest.setSystemTime(clock + 31 * DAY_MS);
  for (const _time of [1, 2]) expect(await runQuickPurge()).toEqual({ foto: 0, mutation: 0, offline: 0 });
  jest.setSystemTime(clock + HOUR_MS);
  expect(await runQuickPurge()).toEqual({ foto: 0, mutation: 0, offline: 0 });

  jest.setSystemTime(clock + 31 * DAY_MS);
  await runQuickPurge();
  jest.setSystemTime(clock + 31 * DAY_MS + HOUR_MS);
  expect(await runQuickPurge()).toEqual({ foto: 0, mutation: 0, offline: 0 });
  for (const days of [33, 35, 37]) {
    jest.setSystemTime(clock + days * DAY_MS);
    expect(await runQuickPurge()).toEqual({ foto: 0, mutation: 0, offline: 0 });
  }
  // A form that Android has ended still needs the photos of earlier runs.
  expect(await files.info(LAMA)).not.toBeNull();
  jest.setSystemTime(clock + 38 * DAY_MS + HOUR_MS);
  expect(await runQuickPurge()).toEqual({ foto: 1, mutation: 1, offline: 1 });
  jest.useRealTimers();
});

test.each([
  ['two weeks more', 45 * 24],
  ['twelve hours less', 31 * 24 - 10],
])('a date that leaps by a month, and is then corrected by %s, deletes nothing either', async (_, corrected) => {
  stopClock();
  await runQuickPurge();
  await queueMutation('u1', { status: 'failed_permanent', updated_at: Date.now() });
  const clock = Date.now();
  const removed = [];
  for (const hours of [2, 31 * 24, 31 * 24 + 2, corrected, corrected + 2, corrected + 6 * 24]) {
    jest.setSystemTime(clock + hours * HOUR_MS);
    removed.push((await runQuickPurge()).mutation);
  }
  jest.useRealTimers();
  await getDb().run('DELETE FROM mutation_queue');
  expect(removed).toEqual([0, 0, 0, 0, 0, 0]);
});

/** Lets so many days pass with the app open. Returns how much of the queues was removed. */
async function hari(jumlah: number): Promise<number> {
  let dibuang = 0;
  for (let ke = 0; ke < jumlah; ke++) {
    jest.setSystemTime(Date.now() + DAY_MS);
    const { foto, mutation } = await runQuickPurge();
    dibuang += foto + mutation;
  }
  return dibuang;
}

test('what was refused to an officer waits until he has been back for a week, however long colleagues use his phone', async () => {
  stopClock();
  signIn('pemilik');
  await hari(2);
  await queueMutation('pemilik', { status: 'failed_permanent', updated_at: Date.now() });
  await queuePhoto('pemilik', { status: 'failed', failed_at: Date.now() });
  signIn('rekan');
  expect(await hari(10)).toBe(0);
  signIn(null);
  expect(await hari(10)).toBe(0);
  signIn('pemilik');
  expect(await hari(7)).toBe(0);
  expect(await hari(2)).toBe(2);
  signIn('u1');
  jest.useRealTimers();
});

test('a photo that a colleague takes out after weeks away from the phone still waits a week for its author', async () => {
  stopClock();
  signIn('rekan');
  await hari(2);
  signIn('pemilik');
  await hari(20);
  signIn('rekan');
  await queuePhoto('pemilik', { status: 'failed' });
  await hari(1);
  signIn('pemilik');
  expect(await hari(6)).toBe(0);
  expect(await hari(3)).toBe(1);
  signIn('u1');
  jest.useRealTimers();
});

test('what was refused also leaves a phone on which the app is opened once a week', async () => {
  stopClock();
  await runQuickPurge();
  await queueMutation('u1', { status: 'failed_permanent', updated_at: Date.now() });
  const removed = [];
  for (let week = 1; week <= 12; week++) {
    for (const time of [7 * DAY_MS, 2 * HOUR_MS]) {
      jest.setSystemTime(Date.now() + time);
      removed.push((await runQuickPurge()).mutation);
    }
  }
  jest.useRealTimers();
  expect(removed.filter(Boolean)).toEqual([1]);
});

test('what an officer has yet to see also waits when the key store fails as he comes back', async () => {
  stopClock();
  const kini = Date.now();
  await secureStore.setJSON(JAM, { before: kini - HOUR_MS, last: kini });
  await secureStore.setJSON(`${JAM}.pemilik`, { before: kini - 10 * DAY_MS, last: kini - 9 * DAY_MS });
  signIn('pemilik');
  await queueMutation('pemilik', { status: 'failed_permanent', updated_at: kini - 9 * DAY_MS });
  jest.spyOn(secrets, 'get').mockImplementationOnce(() => {
    throw new Error('terkunci');
  });
  jest.setSystemTime(kini + HOUR_MS);
  const dibuang = patientPurgeTime('pemilik').then((waktu) => purgeTerminal(undefined, waktu));
  await advance(2 * SECOND_MS);
  expect(await dibuang).toBe(0);
  signIn('u1');
  jest.useRealTimers();
});

test('whatever fails, the rest is removed and counted', async () => {
  await isiHP();
  databaseFaults.add(/SET failed_at/);
  databaseFaults.add(/user_id <> /);
  expect(await runQuickPurge()).toEqual({ foto: 1, mutation: 1, offline: 1 });
  expect(logged).toEqual(
    expect.arrayContaining([
      '[housekeeping] purge antrean foto gagal',
      '[housekeeping] purge offline_downloads gagal',
      '[housekeeping] quick purge done',
    ]),
  );

  databaseFaults.clear();
  expect(await runQuickPurge()).toEqual({ foto: 1, mutation: 0, offline: 1 });
  logged.length = 0;
  expect(await runQuickPurge()).toEqual({ foto: 0, mutation: 0, offline: 0 });
  expect(logged).toEqual([]);
});

test('the database is compacted 30 seconds after the start, and then once a day', async () => {
  stopClock();
  const mulai = Date.now();
  const stop = startHousekeeping();
  expect(startHousekeeping()).toBe(stop);
  const setelah: number[] = [];
  setLogSink(({ message }) => message.includes('VACUUM done') && setelah.push((Date.now() - mulai) / HOUR_MS));
  await jest.advanceTimersByTimeAsync(31 * HOUR_MS);
  expect(setelah).toEqual([30 / 3600, 30]);
  stop();
  await jest.advanceTimersByTimeAsync(48 * HOUR_MS);
  expect(setelah).toHaveLength(2);
  jest.useRealTimers();
});

test.each<[string, string, boolean, boolean]>([
  ['a moment ago', String(Date.now()), false, false],
  ['a moment ago, but somebody asks for it', String(Date.now()), true, true],
  ['by a clock that was a year ahead', String(Date.now() + 8760 * HOUR_MS), false, true],
  ['at an unreadable time', 'kemarin', false, true],
])('last compacted %s', async (_name, tersimpan, force, expected) => {
  await secureStore.set(TERAKHIR, tersimpan);
  expect(await runVacuumIfDue(force)).toBe(expected);
});

test('a failed compaction is due again at once, and a compact file isn’t written anew', async () => {
  await queueMutation('u1', { payload: 'x'.repeat(1_000_000) });
  await getDb().run('DELETE FROM mutation_queue');
  await secureStore.set(TERAKHIR, '1');
  const full = new Error('disk penuh');
  databaseFaults.add(/VACUUM/, full);
  expect(await runVacuumIfDue()).toBe(false);
  databaseFaults.clear();
  expect(await runVacuumIfDue()).toBe(true);

  await secureStore.set(TERAKHIR, '1');
  databaseFaults.add(/VACUUM/, full);
  expect(await runVacuumIfDue()).toBe(true);
});
