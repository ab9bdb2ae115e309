import { setTimeout as pause } from 'node:timers/promises';

import type * as Crypto from '@/platform/crypto';
import type * as Database from '@/platform/database/index.node';
import type * as Network from '@/platform/network/index.node';
import type * as Notifications from '@/platform/notifications/index.node';
import { secrets } from '@/platform/secure-store/index.node';
import { insertRow } from '@/shared/db/sql';
import { DAY_MS } from '@/shared/util/durasi';
import type * as TestApp from '@/testing/session-app';
import { until } from '@/testing/until';

import { startServer, type StandIn } from '../../../server';

const PASSWORD = 'lapangan';
const SIGN_IN = '/api/auth/sign-in/email';
const PUSH_TOKEN = '/api/push/token';
const TOKEN = 'dorirur.auth.token';
const VERIFIERS = 'dorirur.auth.offline.multi';

/** Something that was saved for work without a signal. */
const SALINAN = {
  id: 's1',
  user_id: 'u1',
  kind: 'temuan',
  resource_id: 't1',
  data: '{}',
  pinned_at: 0,
  last_accessed_at: 0,
};

const AKUN_LAIN = {
  id: 'lain',
  email: 'lain@kantor.example',
  name: 'Orang Lain',
  role: 'YANTEK',
  isActive: true,
  up3: null,
  ulp: null,
  subUlp: null,
  unitId: null,
};

const GATEWAY_401 = { status: 401, body: '<h1>Authorization Required</h1>' };

const SESI_SERVER = { sesiServer: true, butuhPassword: false, isLoading: false };
const SESI_OFFLINE = { sesiServer: false, butuhPassword: false, isLoading: false };
const BUTUH_PASSWORD = { sesiServer: false, butuhPassword: true, isLoading: false };
const KELUAR = { user: null, ...SESI_OFFLINE };

let server: StandIn;
let app: Awaited<ReturnType<typeof TestApp.startApp>>;

/** Starts the app on the same phone: what it has stored is still there, what was in memory is gone. */
async function start() {
  jest.resetModules();
  const { startApp } = jest.requireActual<typeof TestApp>('@/testing/session-app');
  app = await startApp(server.url);
}
async function restart() {
  await app.end();
  await start();
}
const masuk = (pengenal: string, password = PASSWORD) => app.auth().login(pengenal, password);
const bisaOffline = (pengenal: string) => Boolean(secrets.get(VERIFIERS)?.includes(`"${pengenal}":`));
const salinan = () => app.getDb().all('SELECT id FROM offline_downloads');
/** Signs in at the server and waits until the phone can do without it, and the server reaches the phone. */
async function masukOnline(pengenal: string) {
  await masuk(pengenal);
  const { id } = app.auth().user!;
  await until(() => bisaOffline(pengenal) && server.state.pushTokens.some(({ userId }) => userId === id));
}
async function masukOffline(pengenal: string) {
  await masukOnline(pengenal);
  await app.auth().logout();
  app.setOnline(false);
  await masuk(pengenal);
}

/** Keeps the next request to this path, or its answer, on its way until the returned function is called. */
function holdNext(what: 'request' | 'answer', path: string): () => void {
  let release = () => {};
  const released = new Promise<void>((resolve) => (release = resolve));
  const realFetch = globalThis.fetch;
  const spy = jest.spyOn(globalThis, 'fetch').mockImplementation(async (address, init) => {
    if (!(address as string).endsWith(path)) return realFetch(address, init);
    spy.mockRestore();
    if (what === 'request') await released;
    const [answer] = await Promise.all([realFetch(address, init), released]);
    return answer;
  });
  return release;
}

beforeAll(async () => {
  server = await startServer();
});
afterAll(() => server.close());
beforeEach(async () => {
  secrets.clear();
  server.state.sessions.clear();
  server.state.pushTokens = [];
  server.ledger.received.length = 0;
  await start();
});
afterEach(async () => {
  jest.restoreAllMocks();
  await app.end();
});

describe('signing in', () => {
  test('at the server, and still signed in after a restart', async () => {
    await masukOnline('eko');
    expect(app.auth()).toMatchObject({ user: { name: 'Eko Prasetyo', role: 'TL_ULP' }, ...SESI_SERVER });
    await restart();
    expect(app.auth()).toMatchObject({ user: { name: 'Eko Prasetyo' }, isReady: true, ...SESI_SERVER });
  });

  test('lasts also when the phone’s key store fails while the app starts', async () => {
    await masukOnline('eko');
    jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 15 * DAY_MS);
    const locked = () => {
      throw new Error('terkunci');
    };
    jest.spyOn(secrets, 'get').mockImplementationOnce(locked).mockImplementationOnce(locked);
    await restart();
    expect(app.auth()).toMatchObject({ user: { name: 'Eko Prasetyo' }, ...SESI_SERVER });
  });

  test('lasts also when a run in the background has started the app, and couldn’t read the key store', async () => {
    await masukOnline('eko');
    const locked = jest.spyOn(secrets, 'get').mockImplementation(() => {
      throw new Error('terkunci');
    });
    await restart();
    expect(app.auth()).toMatchObject({ isReady: true, ...KELUAR });
    locked.mockRestore();
    await app.auth().bootstrap();
    expect(app.auth()).toMatchObject({ user: { name: 'Eko Prasetyo' }, ...SESI_SERVER });
  });

  test('without a signal, with what last succeeded at the server on this phone', async () => {
    await masukOnline('eko');
    await app.auth().logout();
    await restart();
    app.setOnline(false);
    await expect(masuk('eko', 'salah-ketik')).rejects.toThrow('Tidak bisa masuk tanpa sinyal');
    await expect(masuk('fajar')).rejects.toThrow('Tidak bisa masuk tanpa sinyal');
    expect(app.auth()).toMatchObject(KELUAR);
    await masuk(' EKO ');
    expect(app.auth()).toMatchObject({ user: { name: 'Eko Prasetyo' }, ...SESI_OFFLINE });
    expect(secrets.has(TOKEN)).toBe(false);

    // As a run in the background does, which doesn't know whether the app has been started.
    const before = app.auth();
    await Promise.all([app.auth().bootstrap(), app.auth().bootstrap()]);
    expect(app.auth()).toBe(before);
  });

  test('offline lasts fourteen days, and a clock that was wrong costs nobody their copies', async () => {
    await masukOffline('eko');
    await insertRow(app.getDb(), 'offline_downloads', SALINAN);
    await restart();
    expect(app.auth()).toMatchObject({ user: { name: 'Eko Prasetyo' }, ...BUTUH_PASSWORD });

    jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 15 * DAY_MS);
    await restart();
    expect(app.auth()).toMatchObject({ isReady: true, ...KELUAR });
    app.setOnline(false);
    await expect(masuk('eko')).rejects.toThrow('Login offline sudah kedaluwarsa');

    jest.mocked(Date.now).mockRestore();
    await masuk('eko');
    expect(await salinan()).toEqual([{ id: SALINAN.id }]);
  });

  test.each([
    ['a broken connection', 'drop-before'],
    ['the page of a public Wi-Fi', 'html'],
    ['a server in trouble', { status: 503 }],
    ['a gateway that misses its server', { status: 404, body: '<title>Not found</title>' }],
  ] as const)('%s leaves the decision to the phone', async (_what, how) => {
    await masukOnline('eko');
    await app.auth().logout();
    server.fail({ path: SIGN_IN, how });
    await masuk('eko');
    expect(app.auth()).toMatchObject({ user: { name: 'Eko Prasetyo' }, ...SESI_OFFLINE });
  });

  test('while the server is away sends nobody to look for a signal, and tells of a full phone', async () => {
    await masukOnline('eko');
    await app.auth().logout();
    server.fail({ path: SIGN_IN, how: { status: 503 }, times: 4 });
    const tanpaServer = /^Tidak bisa terhubung ke server\. .* 14 hari terakhir, dengan password yang sama\.$/;
    await expect(masuk('eko', 'salah-ketik')).rejects.toThrow(tanpaServer);
    await expect(masuk('fajar')).rejects.toThrow(tanpaServer);
    app.secureStoreFaults.add(/^set/, new Error('disk full'));
    await expect(masuk('eko')).rejects.toThrow('disk full');
    jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 15 * DAY_MS);
    await expect(masuk('eko')).rejects.toThrow(tanpaServer);
  });

  test.each([
    ['a password that was changed', 'forgotten', 401, 'Email atau password salah'],
    ['an account that was closed', 'forgotten', 403, 'Account Inactive'],
    ['too many tries', 'kept', 429, 'Tunggu sebentar'],
  ])('with %s fails, and what the phone knows is %s', async (_what, outcome, status, message) => {
    await masukOnline('eko');
    await app.auth().logout();
    server.fail({ path: SIGN_IN, how: { status, body: { message } } });
    await expect(masuk('eko')).rejects.toMatchObject({ status });
    expect(app.auth()).toMatchObject(KELUAR);
    expect(bisaOffline('eko')).toBe(outcome === 'kept');
  });

  test('through a gateway that answers 401 by itself fails, and what the phone knows is kept', async () => {
    await masukOnline('eko');
    await app.auth().logout();
    server.fail({ path: SIGN_IN, how: GATEWAY_401 });
    await expect(masuk('eko')).rejects.toMatchObject({ status: 401 });
    expect(bisaOffline('eko')).toBe(true);
  });

  test.each([
    ['eko', ' EKO '],
    ['eko', 'eko@dorirur.test'],
    ['eko@dorirur.test', 'eko'],
  ])('offline as %j ends when the password of %j is reset, and for nobody else', async (pengenal, direset) => {
    await masukOnline('fajar');
    await masukOnline(pengenal);
    await app.setelahResetPassword(direset);
    expect([bisaOffline(pengenal), bisaOffline('fajar')]).toEqual([false, true]);
  });

  test('offline and overtaken by a sign-out changes nothing', async () => {
    await masukOffline('eko');
    await app.auth().logout();
    await Promise.all([masuk('eko'), app.auth().logout()]);
    expect(app.auth()).toMatchObject(KELUAR);
    await restart();
    expect(app.auth()).toMatchObject(KELUAR);
  });

  test('asks the server also on a network that the phone calls one without internet, unless the phone itself opens', async () => {
    const { setNetworkState } = jest.requireActual<typeof Network>('@/platform/network/index.node');
    setNetworkState({ isConnected: true, isInternetReachable: false, type: 'wifi' });
    await expect(masuk('eko', 'salah-ketik')).rejects.toMatchObject({ status: 401 });
    await masukOnline('eko');
    expect(app.auth()).toMatchObject(SESI_SERVER);
    await app.auth().logout();
    server.fail({ path: SIGN_IN, how: 'drop-before' });
    await expect(masuk('fajar')).rejects.toThrow('Tidak bisa terhubung ke server');
    await masuk('eko');
    expect(app.auth()).toMatchObject(SESI_OFFLINE);
  });

  test('with a closed account fails, also when the server opens a session for it', async () => {
    await masukOnline('eko');
    const user = { ...app.auth().user, isActive: false };
    await app.auth().logout();
    server.fail({ path: SIGN_IN, how: { status: 200, body: { token: 't', user } } });
    await expect(masuk('eko')).rejects.toThrow('Akun Anda dinonaktifkan. Hubungi admin sistem.');
    expect(app.auth()).toMatchObject(KELUAR);
    expect(bisaOffline('eko')).toBe(false);
  });

  test('that the phone can’t store ends at the server too', async () => {
    app.secureStoreFaults.add(/^set dorirur\.auth\.user/);
    await expect(masuk('eko')).rejects.toThrow();
    expect(app.auth()).toMatchObject(KELUAR);
    await until(() => server.state.sessions.size === 0);
    expect(secrets.has(TOKEN)).toBe(false);
  });

  test('overtaken by a sign-out changes nothing, and the server ends the session', async () => {
    const release = holdNext('answer', SIGN_IN);
    const late = masuk('eko');
    await until(() => server.state.sessions.size === 1);
    await app.auth().logout();
    release();
    await late;
    expect(app.auth()).toMatchObject(KELUAR);
    expect(secrets.has(TOKEN)).toBe(false);
    await until(() => server.state.sessions.size === 0);
  });

  test('twice keeps the second session, with its push registration', async () => {
    const release = holdNext('answer', SIGN_IN);
    const late = masuk('eko');
    await until(() => server.state.sessions.size === 1);
    await masukOnline('eko');
    release();
    await late;
    await until(() => server.state.sessions.size === 1);
    expect(server.state.pushTokens).toHaveLength(1);
    expect([...server.state.sessions.keys()]).toEqual([secrets.get(TOKEN)]);
    expect(app.auth()).toMatchObject(SESI_SERVER);
  });
});

describe('an offline session', () => {
  test('follows when the server rejects the token, and ends with the password', async () => {
    await masukOnline('eko');
    await insertRow(app.getDb(), 'offline_downloads', SALINAN);
    server.state.sessions.clear();
    await expect(app.apiClient.get('/api/me')).rejects.toMatchObject({ status: 401 });
    await until(() => !secrets.has(TOKEN));
    expect(app.auth()).toMatchObject({ user: { name: 'Eko Prasetyo' }, ...BUTUH_PASSWORD });

    expect(await app.auth().sambungUlang()).toBe('tidak-perlu');
    expect(await app.auth().sambungUlang('salah-ketik')).toBe('sandi-salah');
    expect(bisaOffline('eko')).toBe(true);
    expect(await app.auth().sambungUlang(PASSWORD)).toBe('berhasil');
    expect(app.auth()).toMatchObject(SESI_SERVER);
    expect(await salinan()).toEqual([{ id: SALINAN.id }]);
  });

  test('no longer opens with a password that was changed at the server', async () => {
    await masukOnline('eko');
    await app.auth().turunKeOffline();
    server.fail({ path: SIGN_IN, how: { status: 401 } });
    expect(await app.auth().sambungUlang(PASSWORD)).toBe('sandi-salah');
    expect(bisaOffline('eko')).toBe(false);
    expect(app.auth()).toMatchObject({ user: { name: 'Eko Prasetyo' }, ...BUTUH_PASSWORD });
  });

  test('becomes a server session with the password that opened it, in one request for all who ask', async () => {
    await masukOffline('eko');
    expect(await app.auth().sambungUlang()).toBe('offline');
    app.setOnline(true);
    server.ledger.received.length = 0;
    const { sambungUlang } = app.auth();
    expect(await Promise.all([sambungUlang(), sambungUlang()])).toEqual(['berhasil', 'berhasil']);
    expect(server.ledger.received.filter(({ path }) => path === SIGN_IN)).toHaveLength(1);
    expect(app.auth()).toMatchObject(SESI_SERVER);
  });

  test('asks nobody for notices when it becomes a server session by itself, perhaps in the middle of a photo', async () => {
    await masukOffline('eko');
    const { notifications } = jest.requireActual<typeof Notifications>('@/platform/notifications/index.node');
    const [ditanya, dilihat] = (['askPermission', 'isAllowed'] as const).map((name) => jest.spyOn(notifications, name));
    app.setOnline(true);
    await app.auth().sambungUlang();
    await until(() => ditanya!.mock.calls.length + dilihat!.mock.calls.length > 0);
    expect(ditanya).not.toHaveBeenCalled();
  });

  test('asks for the new password only when it can take it', async () => {
    await masukOffline('eko');
    const { crypto } = jest.requireActual<typeof Crypto>('@/platform/crypto');
    const derive = crypto.pbkdf2Sha256!;
    // A cheap phone works on it for seconds.
    jest.spyOn(crypto, 'pbkdf2Sha256').mockImplementation(async (...input) => {
      await pause(100);
      return derive(...input);
    });
    app.setOnline(true);
    server.fail({ path: SIGN_IN, how: { status: 401 } });
    void app.auth().sambungUlang();
    await until(() => app.auth().butuhPassword);
    expect(await app.auth().sambungUlang(PASSWORD)).toBe('berhasil');
  });

  test.each([
    ['no answer', 'drop-before', 'offline', SESI_OFFLINE],
    ['a gateway that answers 401 by itself', GATEWAY_401, 'offline', SESI_OFFLINE],
    ['a busy server', { status: 429 }, 'offline', SESI_OFFLINE],
    ['an account of a newer version', { status: 200, body: { token: 't' } }, 'perlu-update', BUTUH_PASSWORD],
    ['a closed account', { status: 403, body: { error: 'account inactive' } }, 'tidak-perlu', KELUAR],
    ['an account of somebody else', { status: 200, body: { token: 't', user: AKUN_LAIN } }, 'tidak-perlu', KELUAR],
  ] as const)('with %s stays as safe as it can', async (_what, how, outcome, then) => {
    await masukOffline('eko');
    app.setOnline(true);
    server.fail({ path: SIGN_IN, how });
    expect(await app.auth().sambungUlang()).toBe(outcome);
    expect(app.auth()).toMatchObject(then);
    expect(bisaOffline('eko')).toBe(then !== KELUAR);
  });

  test('whose reconnect is answered late does not take the place of the next user', async () => {
    await masukOnline('fajar');
    await masukOffline('eko');
    app.setOnline(true);
    const release = holdNext('answer', SIGN_IN);
    const late = app.auth().sambungUlang();
    await app.auth().logout();
    app.setOnline(false);
    await masuk('fajar');
    release();
    expect(await late).toBe('tidak-perlu');
    expect(app.auth()).toMatchObject({ user: { name: 'Fajar Nugroho' }, ...SESI_OFFLINE });
    expect(secrets.has(TOKEN)).toBe(false);
  });
});

describe('signing out', () => {
  async function closedDuringCleanUp() {
    jest.spyOn(app.getDb(), 'run').mockReturnValue(new Promise(() => {}));
    void app.auth().logout();
    await until(() => app.auth().user === null);
  }

  test.each([
    ['the app was closed during the clean-up', closedDuringCleanUp],
    [
      'the key store fails for a moment after that',
      async () => {
        await closedDuringCleanUp();
        const get = secrets.get.bind(secrets);
        let isLocked = true;
        jest.spyOn(secrets, 'get').mockImplementation((key) => {
          if (key !== 'dorirur.auth.leftBy' || !isLocked) return get(key);
          isLocked = false;
          throw new Error('terkunci');
        });
      },
    ],
    [
      'the phone is too full to delete anything',
      async () => {
        const { databaseFaults } = jest.requireActual<typeof Database>('@/platform/database/index.node');
        databaseFaults.add(/^DELETE/, new Error('database or disk is full'));
        await app.auth().logout();
      },
    ],
    [
      'an offline session expired instead',
      async () => {
        await app.auth().turunKeOffline();
        jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 15 * DAY_MS);
      },
    ],
  ])('leaves nothing to the next user, also when %s', async (_what, leave) => {
    await masukOnline('eko');
    await insertRow(app.getDb(), 'offline_downloads', SALINAN);
    await leave();
    await restart();
    expect(app.auth()).toMatchObject(KELUAR);
    expect(await salinan()).toHaveLength(1);
    await masuk('fajar');
    expect(await salinan()).toEqual([]);
  });

  test('on a full phone costs the next user nothing of their own later', async () => {
    const { databaseFaults } = jest.requireActual<typeof Database>('@/platform/database/index.node');
    await masukOnline('fajar');
    await masukOnline('eko');
    databaseFaults.add(/^DELETE/, new Error('database or disk is full'));
    await app.auth().logout();
    app.setOnline(false);
    await masuk('fajar');
    databaseFaults.clear();
    await insertRow(app.getDb(), 'offline_downloads', { ...SALINAN, id: 'milik-fajar' });
    app.setOnline(true);
    expect(await app.auth().sambungUlang()).toBe('berhasil');
    expect(await salinan()).toContainEqual({ id: 'milik-fajar' });
  });

  test.each([
    ['eko', true],
    ['fajar', false],
  ])(
    'is made up for when %s signs in after a start that couldn’t find Eko’s session',
    async (pengenal, keepsCopies) => {
      await masukOnline('eko');
      await insertRow(app.getDb(), 'offline_downloads', { ...SALINAN, id: pengenal });
      const locked = jest.spyOn(secrets, 'get').mockImplementation(() => {
        throw new Error('terkunci');
      });
      await restart();
      locked.mockRestore();
      await masukOnline(pengenal);
      await until(() => server.state.sessions.size === 1);
      expect((await salinan()).length > 0).toBe(keepsCopies);
      await until(() => server.state.pushTokens.length === 1);
      expect(server.state.pushTokens).toMatchObject([{ userId: app.auth().user!.id }]);
    },
  );

  test.each([true, false])(
    'takes no notices from whoever is back before the server has heard of it, with a network: %s',
    async (online) => {
      await masukOnline('eko');
      const release = holdNext('request', PUSH_TOKEN);
      app.setOnline(online);
      await app.auth().logout();
      app.setOnline(true);
      await masuk('eko');
      const isRegistered = ({ path, status }: { path: string; status: number | null }) =>
        path === PUSH_TOKEN && status !== null;
      await until(() => server.ledger.received.filter(isRegistered).length === 2);
      release();
      await until(() => server.state.sessions.size === 1);
      await until(() => server.state.pushTokens.length === 1);
    },
  );

  test('without a network ends the session at the server when the network is back', async () => {
    await masukOnline('eko');
    app.setOnline(false);
    await app.auth().logout();
    expect(app.auth()).toMatchObject(KELUAR);
    expect(server.state.sessions.size).toBe(1);
    app.setOnline(true);
    await until(() => server.state.sessions.size === 0);
    expect(server.state.pushTokens).toEqual([]);
  });

  test('ends the session at the server also when the phone’s key store fails for a moment', async () => {
    await masukOnline('eko');
    jest.spyOn(secrets, 'get').mockImplementationOnce(() => {
      throw new Error('terkunci');
    });
    await app.auth().logout();
    await until(() => server.state.sessions.size === 0);
    expect(server.state.pushTokens).toEqual([]);
  });

  test.each([2, 3, 4, 5, 6, 7, 8])(
    'lasts when the app is closed after %d steps of it, and the next user’s sign-in ends all that is left',
    async (steps) => {
      await masukOnline('eko');
      await insertRow(app.getDb(), 'offline_downloads', SALINAN);
      let begun = 0;
      jest.spyOn(app.secureStoreFaults, 'check').mockImplementation(async () => {
        begun += 1;
        if (begun > steps) await new Promise(() => {});
      });
      void app.auth().logout();
      await until(() => begun > steps);
      await restart();
      expect(app.auth()).toMatchObject(KELUAR);
      await masukOnline('fajar');
      await until(() => server.state.sessions.size === 1 && server.state.pushTokens.length === 1);
      expect(await salinan()).toEqual([]);
    },
  );

  test('removes what was fetched to be looked at', async () => {
    await masukOnline('eko');
    await insertRow(app.getDb(), 'offline_downloads', { ...SALINAN, id: 's2' });
    await app.auth().logout();
    expect(await salinan()).toEqual([]);
  });

  test('lasts over a restart also when the secure store refuses to delete', async () => {
    await masukOnline('eko');
    app.secureStoreFaults.add(/^remove/);
    await app.auth().logout();
    await restart();
    expect(app.auth()).toMatchObject(KELUAR);
    expect(secrets.get(TOKEN)).toBe('');
  });

  test('no moment claims a server session whose token is gone', async () => {
    const claims: boolean[] = [];
    const remove = secrets.delete.bind(secrets);
    jest.spyOn(secrets, 'delete').mockImplementation((key) => {
      if (key === TOKEN) claims.push(app.auth().sesiServer);
      return remove(key);
    });
    await masukOnline('eko');
    await app.auth().turunKeOffline();
    await app.auth().sambungUlang(PASSWORD);
    await app.auth().logout();
    expect(claims).toEqual([false, false]);
  });

  test('two people take turns on one phone, and the work of each waits for its owner', async () => {
    await masukOnline('eko');
    const eko = app.auth().user!.id;
    await app.queueMutation(eko, { id: 'm1' });
    await app.auth().logout();
    await masukOnline('fajar');
    expect(app.auth()).toMatchObject({ user: { name: 'Fajar Nugroho' }, ...SESI_SERVER });
    await app.auth().logout();

    app.setOnline(false);
    await masuk('eko');
    expect(app.auth().user!.id).toBe(eko);
    expect(await app.getDb().all('SELECT id, user_id FROM mutation_queue')).toEqual([{ id: 'm1', user_id: eko }]);
    await app.auth().logout();
    await masuk('fajar');
    expect(app.auth()).toMatchObject({ user: { name: 'Fajar Nugroho' }, ...SESI_OFFLINE });
  });
});
