import * as v from 'valibot';

import { env } from '@/config/env';
import { secrets } from '@/platform/secure-store/index.node';
import { sessionUserSchema, type SessionUser } from '@/shared/auth/schemas';
import { SECURE_KEYS } from '@/shared/secure/storage';
import { linkQueues } from '@/shared/sync/link-queues';
import { registerChangeRules } from '@/start/change-rules';

import { startServer, type ServerOptions, type StandIn } from '../../server';
import { signIn } from './sign-in';

/** Opens a session at the server for one of its accounts. Returns the user, and what a signed-in phone keeps in secret. */
export function openSession(server: StandIn, username: string) {
  const account = [...server.state.accounts.values()].find((one) => one.username === username);
  const user = v.parse(sessionUserSchema, account);
  const token = `token-${username}`;
  server.state.sessions.set(token, user.id);
  return { user, secrets: { [SECURE_KEYS.authToken]: token, [SECURE_KEYS.authUser]: JSON.stringify(user) } };
}

/**
 * Gives each test of a file a fresh stand-in server that the app talks to. With `shared`, all tests of the file use one
 * server, which saves making demo data again, and only its ledger starts empty. Call it at the top of a `*.test.ts`.
 */
export function withStandIn({ shared = false, ...options }: ServerOptions & { shared?: boolean } = {}) {
  let server: StandIn;
  const addressBefore = env.apiUrl;
  linkQueues();
  registerChangeRules();

  (shared ? beforeAll : beforeEach)(async () => {
    server = await startServer(options);
  });
  beforeEach(() => {
    Object.assign(env, { apiUrl: server.url });
    for (const entries of Object.values(server.ledger) as unknown[][]) entries.length = 0;
  });
  (shared ? afterAll : afterEach)(async () => {
    Object.assign(env, { apiUrl: addressBefore });
    await server.close();
  });

  return {
    get server(): StandIn {
      return server;
    },

    /** Signs in at the server and on the phone, without the rest of what the app does then. */
    signIn(username = 'fajar'): SessionUser {
      const session = openSession(server, username);
      for (const [key, text] of Object.entries(session.secrets)) secrets.set(key, text);
      signIn(session.user);
      return session.user;
    },

    /** The addresses that the app has asked for, in order. */
    asked: () => server.ledger.received.map(({ path, query }) => path + (query && `?${query}`)),
  };
}
