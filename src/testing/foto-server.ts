import { env } from '@/config/env';
import { databaseFaults } from '@/platform/database/index.node';
import { fileFaults } from '@/platform/files/index.node';
import { setNetworkState } from '@/platform/network/index.node';
import { secrets } from '@/platform/secure-store/index.node';
import type { SessionUser } from '@/shared/auth/schemas';
import { useAuth } from '@/shared/auth/store';
import { initDatabase, resetDbConnection } from '@/shared/db/sqlite';
import { enqueueFoto } from '@/shared/foto-queue/queue/sisip';
import type { FotoEnqueueInput } from '@/shared/foto-queue/validasi';
import { initNetListener } from '@/shared/network/net';

import { fotoForm, kosongkanAntrean } from './foto-rows';

/** What is needed of the stand-in server, which only the tests themselves may import. */
interface Server {
  url: string;
  state: {
    accounts: Map<string, { id: string; username: string }>;
    sessions: Map<string, string>;
    foto: Map<string, unknown>;
    berfoto: { temuan: Map<string, { id: string }> };
  };
  ledger: { received: { path: string; query: string }[]; photos: unknown[] };
  close: () => Promise<void>;
}

/** For tests: before each one an empty queue, a clock that stands still, "fajar" signed in, and his finding "t1". */
export function denganServer<Ada extends Server>(startServer: () => Promise<Ada>) {
  const uji = {
    server: null as unknown as Ada,

    /** Signs in at the server, without the rest of what the app does then. Returns the user's id. */
    masuk(username: string): string {
      const { accounts, sessions } = uji.server.state;
      const { id } = [...accounts.values()].find((akun) => akun.username === username)!;
      sessions.set(`token-${username}`, id);
      secrets.set('dorirur.auth.token', `token-${username}`);
      useAuth.setState({ user: { id } as SessionUser, sesiServer: true });
      return id;
    },

    antre: async (isi: string, lain: Partial<FotoEnqueueInput> = {}) => enqueueFoto(await fotoForm(isi, lain)),

    /** What the phone asked for, in order. */
    alamat: () => uji.server.ledger.received.map(({ path, query }) => path + (query && `?${query}`)),
  };

  beforeAll(async () => {
    uji.server = await startServer();
    jest.replaceProperty(env, 'apiUrl', uji.server.url);
    initNetListener();
  });
  afterAll(async () => {
    await uji.server.close();
    await resetDbConnection();
  });
  beforeEach(async () => {
    jest.useFakeTimers({ doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask'] });
    const { ledger, state } = uji.server;
    ledger.received.length = 0;
    ledger.photos.length = 0;
    state.foto.clear();
    state.berfoto.temuan.clear();
    state.berfoto.temuan.set('t1', { id: 't1' });
    await kosongkanAntrean();
    await initDatabase();
    uji.masuk('fajar');
  });
  afterEach(() => {
    fileFaults.clear();
    databaseFaults.clear();
    setNetworkState({ isConnected: true });
    jest.useRealTimers();
  });
  return uji;
}
