import { startServer, type StandIn } from '../../index';
import { createClient } from '../../testing/client';

let server: StandIn;
let now = Date.parse('2026-01-05T00:00:00Z');
const log = jest.fn();
beforeEach(async () => {
  server = await startServer({ now: () => now, log });
});
afterEach(() => server.close());

const send = (path: string, body: object) => createClient(server)(`POST /api/auth/${path}`, body);
const start = (identifier: string) => send('wa/forgot-password/start-otp', { identifier });
const verify = (otp: string) =>
  send('wa/forgot-password/verify', { identifier: 'joko', otp, newPassword: 'sandi-baru' });
const codeOfJoko = () => server.state.otp.get('joko')!.code;

test('a forgotten password is replaced with the code that the log shows, once', async () => {
  expect(await start('+62 812-0000-0010')).toEqual({ status: 200, body: { maskedPhone: '0812****0010' } });
  const code = codeOfJoko();
  expect(log).toHaveBeenCalledWith(`WhatsApp code for joko: ${code}`);

  expect((await verify(code)).status).toBe(200);
  expect((await send('sign-in/email', { email: 'joko', password: 'sandi-baru' })).status).toBe(200);
  expect((await send('sign-in/email', { email: 'joko', password: 'lapangan' })).status).toBe(401);
  expect((await verify(code)).status).toBe(400);
});

test('a code needs a known account with a verified number, and there are five an hour', async () => {
  expect((await start('siapa')).status).toBe(404);
  expect(await start('maya')).toMatchObject({ status: 400, body: { error: expect.stringMatching(/nomor/i) } });
  for (let count = 0; count < 5; count++) expect((await start('joko')).status).toBe(200);
  expect((await start('joko')).status).toBe(429);
});

test('the number of a phone that two share resets nobody’s password, but their names do', async () => {
  const [hadi, joko] = ['hadi', 'joko'].map((name) =>
    [...server.state.accounts.values()].find((one) => one.username === name)!,
  );
  hadi!.phone = joko!.phone;
  expect(await start(joko!.phone)).toMatchObject({ status: 422, body: { error: expect.stringContaining('username') } });
  expect((await start('joko')).status).toBe(200);
});

test('a password can’t be reset by guessing or with an old code', async () => {
  await start('joko');
  now += 600_000;
  expect((await verify(codeOfJoko())).status).toBe(400);

  await start('joko');
  const code = codeOfJoko();
  for (let count = 0; count < 5; count++) await verify('bukan');
  expect(await verify(code)).toMatchObject({ status: 400, body: { error: expect.stringMatching(/otp/i) } });
});
