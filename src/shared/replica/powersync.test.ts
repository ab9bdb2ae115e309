import { existsSync, writeFileSync } from 'node:fs';

import type * as AppState from '@/platform/app-state/index.node';
import type * as ReplicaPlatform from '@/platform/replica/index.node';
import { pathOf } from '@/platform/replica/test-file';
import type * as Secrets from '@/platform/secure-store/index.node';
import { testPhone, wipeTestPhone } from '@/platform/test-phone';
import type * as Log from '@/shared/monitoring/log';
import { TestServer } from '@/testing/http-server';
import { until } from '@/testing/until';

import type * as PowerSync from './powersync';
import type * as Konektor from './powersync-konektor';
import { AppSchema } from './skema-replika';

const KEY = 'dorirur.dbEncryption.key';
const FILE = 'powersync-enc.db';
const { secrets } = testPhone;

/** The app in a new process. */
function start() {
  jest.resetModules();
  const log = jest.requireActual<typeof Log>('@/shared/monitoring/log');
  const entries: Log.LogEntry[] = [];
  log.setLogSink((entry) => entries.push(entry));
  const powersync = jest.requireActual<typeof PowerSync>('./powersync');
  return {
    ...powersync,
    ...jest.requireActual<typeof Konektor>('./powersync-konektor'),
    ...jest.requireActual<typeof Secrets>('@/platform/secure-store/index.node'),
    ...jest.requireActual<typeof ReplicaPlatform>('@/platform/replica/index.node'),
    ...jest.requireActual<typeof AppState>('@/platform/app-state/index.node'),
    replica: () => powersync.getPowerSync() as ReplicaPlatform.TestReplica,
    logged: (part: string) => entries.filter(({ message }) => message.includes(part)),
  };
}

/** What the replica of an earlier process holds: one row. */
async function fillReplica(): Promise<void> {
  const { replica } = start();
  replica().put('master_unit', [{ id: 'u1', up3: 'Lawaro' }]);
  await replica().ready();
}

const units = (replica: ReplicaPlatform.TestReplica) => replica.all('SELECT id, up3 FROM master_unit');
const terkunci = () => {
  throw new Error('terkunci');
};

beforeEach(wipeTestPhone);

test('a key is made once and opens the replica at every later start', async () => {
  await fillReplica();
  const key = secrets.get(KEY);
  expect(key).toMatch(/^[0-9a-f]{64}$/);

  const { replica, logged } = start();
  expect(await units(replica())).toEqual([{ id: 'u1', up3: 'Lawaro' }]);
  expect(secrets.get(KEY)).toBe(key);
  expect(logged('kunci enkripsi siap')).toMatchObject([{ context: { kunciBaru: false } }]);
  expect(logged('client initialized')).toMatchObject([{ context: { dbFile: FILE, encrypted: true } }]);
});

test.each([
  ['its key is gone', () => secrets.delete(KEY), true],
  ['its key is in capitals', () => secrets.set(KEY, 'AB'.repeat(32)), true],
  ['its key is too short', () => secrets.set(KEY, 'a'.repeat(63)), true],
  ['it is damaged', () => writeFileSync(pathOf(FILE), 'x'.repeat(5000)), false],
])('a replica is thrown away and made anew when %s', async (_why, harm, kunciBaru) => {
  await fillReplica();
  harm();
  const { replica, logged } = start();
  expect(await units(replica())).toEqual([]);
  expect(secrets.get(KEY)).toMatch(/^[0-9a-f]{64}$/);
  expect(logged('berkas lokal tak terbaca')).toMatchObject([
    { level: 'warn', context: { alasan: 'Error: file is not a database', kunciBaru } },
  ]);
});

test.each([
  ['is damaged is made anew by the next start', 'out of memory', 0],
  ['lies on a full phone stays', 'database or disk is full', 1],
])("a replica that can't be emptied because it %s", async (_, reason, left) => {
  await fillReplica();
  const { replica, resetPowerSync } = start();
  jest.spyOn(replica(), 'disconnectAndClear').mockRejectedValue(new Error(reason));
  await expect(resetPowerSync()).rejects.toThrow();
  expect(await units(start().replica())).toHaveLength(left);
});

test('on a full phone, where no database can be opened, the replica stays for when there is room', async () => {
  await fillReplica();
  const { replica, replicaFiles } = start();
  jest.spyOn(replicaFiles, 'test').mockImplementationOnce(() => {
    throw new Error('[op-sqlite] sqlite query error: disk I/O error');
  });
  expect(await units(replica())).toHaveLength(1);
});

test('a key store that fails once is asked again', async () => {
  await fillReplica();
  const { replica, secureStorage } = start();
  jest.spyOn(secureStorage, 'getSync').mockImplementationOnce(terkunci);
  expect(await units(replica())).toHaveLength(1);
});

test('a key store that is out of reach for a moment while the app starts costs nobody the replica', async () => {
  await fillReplica();
  const { replica, preloadPowerSyncKey } = start();
  jest.spyOn(secrets, 'get').mockImplementationOnce(terkunci).mockImplementationOnce(terkunci);
  await preloadPowerSyncKey();
  expect(await units(replica())).toHaveLength(1);
});

test('without a key the replica opens unencrypted, and the log says so', async () => {
  const { replica, secureStorage, logged } = start();
  const write = jest.spyOn(secureStorage, 'setSync').mockImplementation(terkunci);
  await replica().ready();
  expect(logged('gagal menyiapkan')).toMatchObject([{ level: 'error', failure: 'Error: terkunci' }]);
  expect(logged('WITHOUT encryption')).toHaveLength(1);
  expect(logged('TIDAK TERENKRIPSI')).toMatchObject([{ context: { keyLoaded: false, sqlcipherCompiled: true } }]);
  expect(write).toHaveBeenCalledTimes(1);
});

test('woken in the background on a locked phone, the app leaves key and replica alone', async () => {
  await fillReplica();
  const key = secrets.get(KEY);
  const { replica, secureStorage, setAppState } = start();
  setAppState('background');
  const read = jest.spyOn(secureStorage, 'getSync').mockImplementation(terkunci);
  await expect(replica().ready()).rejects.toThrow('terkunci');

  read.mockRestore();
  setAppState('active');
  expect(await units(replica())).toHaveLength(1);
  expect(secrets.get(KEY)).toBe(key);
});

test('the unencrypted file of earlier versions is deleted once, and tried again after a failure', async () => {
  const settled = () => new Promise(setImmediate);
  await fillReplica();
  writeFileSync(pathOf('powersync.db'), '');
  const first = start();
  first.secureStoreFaults.add(/^set dorirur.ps.legacyPlaintextPurged/);
  await first.preloadPowerSyncKey();
  await until(() => first.logged('gagal menghapus berkas plaintext lama').length === 1);

  const second = start();
  await second.preloadPowerSyncKey();
  await settled();
  expect(second.logged('berkas plaintext lama dihapus')).toHaveLength(1);
  expect(existsSync(pathOf('powersync.db'))).toBe(false);

  writeFileSync(pathOf('powersync.db'), 'punya orang lain');
  await start().preloadPowerSyncKey();
  await settled();
  expect(existsSync(pathOf('powersync.db'))).toBe(true);
});

test('the replica offers every table of the schema, and finds substations by code and photos by substation', async () => {
  const { replica } = start();
  expect(Object.keys(AppSchema)).toHaveLength(14);
  for (const [table, { columns }] of Object.entries(AppSchema)) {
    const names = ['id', ...Object.keys(columns)].map((name) => `"${name}"`);
    expect(await replica().all(`SELECT ${names.join(', ')} FROM ${table}`)).toEqual([]);
  }
  const plan = async (where: string) =>
    (await replica().all<{ detail: string }>(`EXPLAIN QUERY PLAN SELECT * FROM ${where} = ?`, ['x']))[0]?.detail;
  expect(await plan('aset_gardu WHERE kode_gardu')).toMatch(/USING INDEX \w*kode\b/);
  expect(await plan('aset_gardu_eviden WHERE aset_gardu_id')).toMatch(/USING INDEX \w*gardu\b/);
});

describe('connected', () => {
  const server = new TestServer();
  let app: ReturnType<typeof start>;

  beforeAll(() => server.open());
  afterAll(() => server.close());
  beforeEach(() => {
    app = start();
    const { env } = jest.requireActual<{ env: { apiUrl: string } }>('@/config/env');
    jest.replaceProperty(env, 'apiUrl', server.url);
    server.replyJson(200, { powersync_url: 'https://sinkron.test', token: 't1', expires_at: 1_767_225_600 });
  });

  test('with a token of the app server', async () => {
    expect(await new app.DorirurConnector().fetchCredentials()).toEqual({
      endpoint: 'https://sinkron.test',
      token: 't1',
      expiresAt: new Date('2026-01-01T00:00:00Z'),
    });
    expect(server.last).toMatchObject({ method: 'POST', path: '/api/powersync/token', body: '' });

    server.replyJson(200, { token: 't1' });
    await expect(new app.DorirurConnector().fetchCredentials()).rejects.toThrow();
    expect(app.logged('PowerSync token fetch failed')).toHaveLength(1);
  });

  test('which the log tells only when it is true', async () => {
    server.replyJson(503, {});
    await app.connectPowerSync();
    expect(app.logged('PowerSync connected')).toEqual([]);
    server.replyJson(200, { powersync_url: 'https://sinkron.test', token: 't1', expires_at: 1_767_225_600 });
    await app.connectPowerSync();
    expect(app.logged('PowerSync connected')).toHaveLength(1);
  });

  test('a reset empties the replica and connects again, a purge leaves it disconnected', async () => {
    await app.connectPowerSync();
    const inUse = app.replica();
    inUse.put('master_unit', [{ id: 'u1' }]);
    await app.resetPowerSync();
    expect(await units(inUse)).toEqual([]);
    expect(inUse.status.connected).toBe(true);

    inUse.put('master_unit', [{ id: 'u2' }]);
    await app.purgePowerSync();
    expect(await units(app.replica())).toEqual([]);
    expect(app.replica().status.connected).toBe(false);
  });

  test('what was written in the replica itself is dropped, with a warning', async () => {
    const replica = app.replica();
    const upload = () => new app.DorirurConnector().uploadData(replica);
    await upload();
    expect(app.logged('CRUD batch')).toEqual([]);

    replica.writeLocally(['aset_gardu', 'master_unit', 'aset_gardu']);
    await upload();
    expect(app.logged('CRUD batch')).toMatchObject([{ context: { ops: 3, tables: 'aset_gardu, master_unit' } }]);
    expect(await replica.countPendingWrites()).toBe(0);
  });
});

test('nothing but a reader or a connection opens the replica', async () => {
  const { disconnectPowerSync, purgePowerSync, resetPowerSync, logged } = start();
  await disconnectPowerSync();
  await purgePowerSync();
  await resetPowerSync();
  expect(logged('reset called but singleton not initialized')).toHaveLength(1);
  expect(logged('client initialized')).toEqual([]);
  expect(existsSync(pathOf(FILE))).toBe(false);
});
