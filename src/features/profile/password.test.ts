import { setelahResetPassword } from '@/shared/auth/kredensial';
import { verifyOffline } from '@/shared/auth/offline-auth';
import { useAuth } from '@/shared/auth/store';
import { emptyPhone } from '@/testing/phone';
import { startApp } from '@/testing/session-app';
import { withStandIn } from '@/testing/stand-in';
import { until } from '@/testing/until';

import { hashPassword } from '../../../server/core/password';
import { gantiPassword } from './password';

const [LAMA, BARU] = ['lapangan', 'sandi baru'];
const ALAMAT = 'eko@dorirur.test';

const standIn = withStandIn();
let app: Awaited<ReturnType<typeof startApp>>;

const akun = () => [...standIn.server.state.accounts.values()].find(({ username }) => username === 'eko')!;
const { login, logout, sambungUlang } = useAuth.getState();

/** The phone works out what it keeps of a password after the sign-in. */
const terbuka = (nama: string, password: string) => until(() => verifyOffline(nama, password));

/** Somebody has changed the account at the server, which ends its sessions there. */
async function diubahDiServer(ubahan: Partial<ReturnType<typeof akun>>): Promise<void> {
  Object.assign(akun(), ubahan);
  standIn.server.state.sessions.clear();
  await app.apiClient.get('/api/me').catch(() => {});
  await until(() => !useAuth.getState().sesiServer);
}
const digantiDiServer = () => diubahDiServer({ password: hashPassword(BARU) });

beforeEach(async () => {
  await emptyPhone();
  app = await startApp(standIn.server.url);
});
afterEach(async () => {
  await logout({ hapusKredensialOffline: true });
  await app.end();
  jest.restoreAllMocks();
});

const BELAJAR: Record<string, () => Promise<unknown>> = {
  'the settings': () => gantiPassword(LAMA, BARU),
  'an ended session, and the new password': async () => {
    await digantiDiServer();
    expect(await sambungUlang(BARU)).toBe('berhasil');
  },
  'an ended session, and the old password first': async () => {
    await digantiDiServer();
    expect(await sambungUlang(LAMA)).toBe('sandi-salah');
    expect(await sambungUlang(BARU)).toBe('berhasil');
  },
  'a sign-in with the old password': async () => {
    await logout();
    Object.assign(akun(), { password: hashPassword(BARU) });
    await expect(login(ALAMAT, LAMA)).rejects.toMatchObject({ status: 401 });
    await login(ALAMAT, BARU);
  },
  'a sign-in with the new password': async () => {
    await logout();
    Object.assign(akun(), { password: hashPassword(BARU) });
    await login(ALAMAT, BARU);
  },
  'a reset': async () => {
    await logout();
    Object.assign(akun(), { password: hashPassword(BARU) });
    await setelahResetPassword('eko');
    await login(ALAMAT, BARU);
  },
};

describe.each([[['eko']], [[ALAMAT]], [['eko', ALAMAT]]])('on a phone that knows its user as %j', (dikenal) => {
  test.each(Object.keys(BELAJAR))(
    'only the new password opens it without a signal, once it has learned of that by %s',
    async (cara) => {
      for (const nama of dikenal) {
        await login(nama, LAMA);
        await terbuka(nama, LAMA);
      }
      await BELAJAR[cara]!();
      for (const nama of new Set([...dikenal, ALAMAT])) {
        await terbuka(nama, BARU);
        expect(await verifyOffline(nama, LAMA)).toBeNull();
      }
    },
  );
});

test('who has signed in by name goes on with the same password after his address was corrected', async () => {
  await login('eko', LAMA);
  await terbuka('eko', LAMA);
  await diubahDiServer({ email: 'eko.prasetyo@dorirur.test' });
  expect(await sambungUlang(LAMA)).toBe('berhasil');
  for (const nama of ['eko', 'eko.prasetyo@dorirur.test']) await terbuka(nama, LAMA);
});
