import { readdirSync, readFileSync } from 'node:fs';
import path from 'node:path';
import { inspect } from 'node:util';

import type * as Env from '@/config/env';
import type * as CrashReports from '@/platform/crash-reports/index.node';
import { secrets } from '@/platform/secure-store/index.node';
import { testPhone, wipeTestPhone } from '@/platform/test-phone';
import type * as Sentry from '@/shared/monitoring/sentry';
import type * as TestApp from '@/testing/session-app';
import { until } from '@/testing/until';

import { startServer, type StandIn } from '../../../server';
import { hashPassword } from '../../../server/core/password';
import { type PasswordVerifier } from './password-verifier';

const PASSWORD = 'Gardu 7 & Tiang?';
const TYPO = 'Gardu 8 & Tiang?';
const TOKEN = 'dorirur.auth.token';
/** Sessions that the server still has to end, each with its token. */
const TO_REVOKE = 'dorirur.auth.cabut-tertunda';
const VERIFIERS = 'dorirur.auth.offline.multi';

/** As it is, in an address, as hexadecimal digits, and in base64, which depends on how many bytes stand before. */
function formsOf(secret: string): string[] {
  const inAddress = encodeURIComponent(secret);
  const hex = Buffer.from(secret).toString('hex');
  const base64 = [0, 1, 2].map((before) => {
    const encoded = Buffer.from(' '.repeat(before) + secret).toString('base64');
    return encoded.replace(/.=+$/, '').slice([0, 2, 3][before]);
  });
  const base64url = base64.map((text) => text.replaceAll('+', '-').replaceAll('/', '_'));
  return [secret, inAddress, inAddress.replaceAll('%20', '+'), hex, hex.toUpperCase(), ...base64, ...base64url];
}

const appears = (secret: string, text: string) => formsOf(secret).some((form) => text.includes(form));

/** The database and all other files. */
function readDisk(): string {
  const entries = readdirSync(testPhone.folder, { recursive: true, withFileTypes: true });
  const found = entries.filter((entry) => entry.isFile());
  return found.map(({ parentPath, name }) => readFileSync(path.join(parentPath, name), 'latin1')).join('\n');
}

let server: StandIn;
let app: Awaited<ReturnType<typeof TestApp.startApp>>;

beforeAll(async () => {
  wipeTestPhone();
  server = await startServer();
  for (const account of server.state.accounts.values()) account.password = hashPassword(PASSWORD);
});
afterAll(async () => {
  jest.restoreAllMocks();
  jest.useRealTimers();
  await app.end();
  await server.close();
});

test('passwords, tokens and keys appear in no log, crash report, database or file', async () => {
  jest.useFakeTimers({ advanceTimers: true, doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask'] });
  let printed = '';
  for (const method of ['debug', 'log', 'info', 'warn', 'error'] as const) {
    jest.spyOn(console, method).mockImplementation((...parts: unknown[]) => {
      printed += `${inspect(parts, { depth: 9, showHidden: true })}\n`;
    });
  }
  // Loaded as anywhere but in a test, so that the log goes to the console.
  jest.replaceProperty(process.env, 'NODE_ENV', 'development');
  const { env } = jest.requireActual<typeof Env>('@/config/env');
  jest.replaceProperty(env, 'sentryDsn', 'http://kunci@127.0.0.1/1');
  const { captureException, initSentry } = jest.requireActual<typeof Sentry>('@/shared/monitoring/sentry');
  const { sentReports, throwUncaught } = jest.requireActual<typeof CrashReports>('@/platform/crash-reports/index.node');
  const { startApp } = jest.requireActual<typeof TestApp>('@/testing/session-app');
  initSentry();
  app = await startApp(server.url);
  const { login, logout, sambungUlang } = app.auth();
  const tokens: string[] = [];
  const keepToken = () => tokens.push(secrets.get(TOKEN)!);

  await expect(login('eko', TYPO)).rejects.toMatchObject({ status: 401 });
  await login('eko', PASSWORD);
  keepToken();
  await until(() => secrets.has(VERIFIERS));
  server.fail({ path: '/api/me', how: { status: 500 } });
  await throwUncaught(await app.apiClient.get('/api/me').catch((failure: unknown) => failure));
  server.fail({ path: '/api/me', how: 'drop-before' });
  await expect(app.apiClient.get('/api/me')).rejects.toThrow();

  app.setOnline(false);
  await logout();
  await login('eko', PASSWORD);
  app.setOnline(true);
  expect(await sambungUlang()).toBe('berhasil');
  keepToken();
  server.state.sessions.clear();
  await expect(app.apiClient.get('/api/me')).rejects.toMatchObject({ status: 401 });
  await until(() => app.auth().butuhPassword);
  expect(await sambungUlang(TYPO)).toBe('sandi-salah');
  expect(await sambungUlang(PASSWORD)).toBe('berhasil');
  keepToken();
  app.setOnline(false);
  await logout();

  // With it go all breadcrumbs.
  captureException(new Error('selesai'));
  await until(() => sentReports.length > 1);

  const reports = JSON.stringify(sentReports);
  const disk = readDisk();
  expect([printed, reports, disk, secrets.get(TO_REVOKE)]).toEqual(
    ['API error', 'API error', 'SQLite format 3', tokens[2]!].map((text) => expect.stringContaining(text) as string),
  );
  const verifiers = Object.values(JSON.parse(secrets.get(VERIFIERS)!) as Record<string, PasswordVerifier>);
  const hidden = [PASSWORD, TYPO, ...tokens, ...verifiers.flatMap(({ salt, hash }) => [salt, hash])];
  const leaks = {
    console: hidden.filter((secret) => appears(secret, printed)),
    reports: hidden.filter((secret) => appears(secret, reports)),
    disk: hidden.filter((secret) => appears(secret, disk)),
    secureStore: [PASSWORD, TYPO].filter((secret) => appears(secret, [...secrets.values()].join())),
  };
  expect(leaks).toEqual({ console: [], reports: [], disk: [], secureStore: [] });
});
