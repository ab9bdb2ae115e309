import * as v from 'valibot';

import { sessionUserSchema, signInResponseSchema } from '@/shared/auth/schemas';

import { startServer, type StandIn } from '../../index';
import { createClient, signIn } from '../../testing/client';
import { findAccount } from './akun';

let server: StandIn;
let now = Date.parse('2026-01-05T00:00:00Z');
const log = jest.fn();
beforeEach(async () => {
  server = await startServer({ now: () => now, log });
});
afterEach(() => server.close());

const tryToSignIn = (email: string, password = 'lapangan') =>
  createClient(server)('POST /api/auth/sign-in/email', { email, password });

test('every account signs in with its user name or e-mail address, as the app understands it', async () => {
  for (const { username, email, forTrying } of server.accounts.filter(({ isActive }) => isActive)) {
    const { body } = await tryToSignIn(` ${username} `);
    expect(v.parse(signInResponseSchema, body).user.email).toBe(email);
    expect((await tryToSignIn(email.toUpperCase())).status).toBe(200);
    expect(forTrying).not.toBe('');
  }
});

test('refuses a wrong password, an inactive account, and many wrong passwords for a while', async () => {
  expect((await tryToSignIn('siapa')).status).toBe(401);
  expect(await tryToSignIn('nanda')).toMatchObject({ status: 403, body: { error: 'account inactive' } });

  for (let count = 0; count < 10; count++) expect((await tryToSignIn('budi', 'keliru')).status).toBe(401);
  expect(await tryToSignIn('budi')).toMatchObject({ status: 429, body: { error: 'Coba lagi dalam 1 menit.' } });
  expect((await tryToSignIn('dewi')).status).toBe(200);
  now += 60_000;
  expect((await tryToSignIn('budi')).status).toBe(200);
});

test('a session lives until it is signed out, revoked by a new password, or its account is closed', async () => {
  const [phone, tablet, other] = [
    await signIn(server, 'eko'),
    await signIn(server, 'eko'),
    await signIn(server, 'eko'),
  ];
  expect(v.parse(sessionUserSchema, (await phone('GET /api/me')).body)).toMatchObject({ role: 'TL_ULP' });

  await other('POST /api/auth/sign-out', {});
  expect((await other('GET /api/me')).status).toBe(401);

  const change = { currentPassword: 'lapangan', newPassword: 'sandi-baru', revokeOtherSessions: true };
  expect(await phone('POST /api/auth/change-password', { ...change, currentPassword: 'keliru' })).toMatchObject({
    status: 400,
    body: { error: 'invalid password' },
  });
  expect((await phone('POST /api/auth/change-password', change)).status).toBe(200);
  expect((await tablet('GET /api/me')).status).toBe(401);
  expect((await tryToSignIn('eko')).status).toBe(401);

  findAccount(server.state, 'eko')!.isActive = false;
  expect(await phone('GET /api/me')).toMatchObject({ status: 403, body: { error: 'account inactive' } });
});

test('keeps one push token for each user and phone', async () => {
  const [first, second] = [await signIn(server, 'fajar'), await signIn(server, 'gita')];
  const registration = { token: 'a', deviceId: 'hp', platform: 'android', appVersion: '1.0.0' };
  await first('POST /api/push/token', registration);
  await first('POST /api/push/token', { ...registration, token: 'b' });
  await second('POST /api/push/token', { ...registration, token: 'c' });
  expect(server.state.pushTokens.map(({ token }) => token)).toEqual(['b', 'c']);

  await first('DELETE /api/push/token', { deviceId: 'hp' });
  expect(server.state.pushTokens.map(({ token }) => token)).toEqual(['c']);
});
