import { inspect } from 'node:util';

import { env } from '@/config/env';
import { TestServer } from '@/testing/http-server';

import { AkunTakDikenaliError, authApi, ResponsLoginTakDikenaliError } from './auth-api';

const server = new TestServer();
beforeAll(async () => {
  await server.open();
  jest.replaceProperty(env, 'apiUrl', server.url);
});
afterAll(() => server.close());

const user = {
  id: 'u1',
  email: 'budi@kantor.example',
  name: 'Budi',
  role: 'YANTEK',
  up3: 'UP3 A',
  ulp: null,
  subUlp: null,
  unitId: null,
  isActive: true,
};
const login = () => authApi.login({ email: ' Budi ', password: ' sandi ' });
const sent = () => ({ path: server.last.path, body: JSON.parse(server.last.body) as unknown });

test('signing in gives token and user, without what the app does not know', async () => {
  server.replyJson(200, { token: 't1', user: { ...user, telepon: '08' }, redirect: false });
  expect(await login()).toEqual({ token: 't1', user });
  expect(sent()).toEqual({ path: '/api/auth/sign-in/email', body: { email: 'Budi', password: ' sandi ' } });
});

test.each([
  ['a role of a newer version', { token: 't1', user: { ...user, role: 'DRONE' } }],
  ['a user without ulp', { token: 't1', user: { ...user, ulp: undefined } }],
])('an answer with a token and %s gives the token up for revoking, and hides it', async (_, answer) => {
  server.replyJson(200, answer);
  const failure: unknown = await login().catch((caught: unknown) => caught);
  expect(failure).toBeInstanceOf(AkunTakDikenaliError);
  expect((failure as AkunTakDikenaliError).token).toBe('t1');
  expect(inspect(failure) + JSON.stringify(failure)).not.toContain('t1');
});

test.each([[{ token: '', user }], [{ user }], ['ok'], [null]])('%j is no sign-in', async (answer) => {
  server.replyJson(200, answer);
  await expect(login()).rejects.toThrow(ResponsLoginTakDikenaliError);
});

test('the password operations send what was typed, trimmed where it names somebody', async () => {
  server.replyJson(200, { maskedPhone: '08••12' });
  await authApi.changePassword({ email: 'budi', currentPassword: 'lama', newPassword: ' baru ' });
  expect(sent()).toEqual({
    path: '/api/auth/change-password',
    body: { currentPassword: 'lama', newPassword: ' baru ', revokeOtherSessions: false },
  });
  expect(await authApi.forgotPasswordWa.startOtp(' Budi ')).toEqual({ maskedPhone: '08••12' });
  expect(sent()).toEqual({ path: '/api/auth/wa/forgot-password/start-otp', body: { identifier: 'Budi' } });
  await authApi.forgotPasswordWa.verifyAndReset({ identifier: ' Budi ', otp: ' 123456 ', newPassword: ' baru ' });
  expect(sent()).toEqual({
    path: '/api/auth/wa/forgot-password/verify',
    body: { identifier: 'Budi', otp: '123456', newPassword: ' baru ' },
  });
});

test('a new password is taken as the server says, also for a phone number, which can’t sign in', async () => {
  server.replyJson(200, { message: 'Password berhasil diganti' });
  await authApi.forgotPasswordWa.verifyAndReset({ identifier: '081234567890', otp: '123456', newPassword: 'baru' });
  expect(sent().path).toBe('/api/auth/wa/forgot-password/verify');
});

test('a code that the server has sent without a word can be typed in', async () => {
  server.reply = (response) => response.writeHead(204).end();
  expect(await authApi.forgotPasswordWa.startOtp('budi')).toEqual({});
});
