import { act, renderHook } from '@testing-library/react-native';
import { Keyboard } from 'react-native';

import { crypto } from '@/platform/crypto';
import { files } from '@/platform/files';
import { fileFaults } from '@/platform/files/index.node';
import { secureStoreFaults } from '@/platform/secure-store/index.node';
import { cacheCredential, verifyOffline } from '@/shared/auth/offline-auth';
import type { SessionUser } from '@/shared/auth/schemas';
import { session } from '@/shared/auth/session';
import { useAuth } from '@/shared/auth/store';
import { tundaPassword, useTundaPassword } from '@/shared/auth/tanya-password';
import { useNetStore } from '@/shared/network/net';
import { useDialogs } from '@/shared/ui/dialog/dialog';
import { DAY_MS } from '@/shared/util/durasi';
import { emptyPhone } from '@/testing/phone';
import { plainPhoto } from '@/testing/pictures';
import { withStandIn } from '@/testing/stand-in';
import { until } from '@/testing/until';

import { confirmLogout } from './aksi';
import type { WaStatus } from './api';
import { bacaAvatarLokal, hapusAvatar, simpanAvatar } from './avatar';
import { gantiPassword, pesanGagalPassword } from './password';
import { useNomorWa } from './use-nomor-wa';

Object.assign(globalThis, { IS_REACT_NATIVE_TEST_ENVIRONMENT: true });

const standIn = withStandIn();
let user: SessionUser;
const akun = () => standIn.server.state.accounts.get(user.id)!;
const judulDialog = () => useDialogs.getState().waiting.map(({ title }) => title);

beforeEach(async () => {
  await emptyPhone();
  user = standIn.signIn();
  useDialogs.setState({ waiting: [] });
});

describe('the profile photo', () => {
  const LOKAL = expect.stringMatching(/profile-avatar\.jpg\?v=\d+$/) as string;

  async function pilihFoto(): Promise<(string | null)[]> {
    const tampil: (string | null)[] = [];
    const asal = await plainPhoto('asal.jpg', { width: 600, height: 600 }, '#0066CC');
    await simpanAvatar(user.id, asal, (alamat) => tampil.push(alamat));
    expect(await files.info(asal)).toBeNull();
    return tampil;
  }

  test('shows at once, and once the server has it, also belongs to the stored session', async () => {
    const tampil = await pilihFoto();
    const diServer = standIn.server.url + akun().image;
    expect(tampil).toEqual([LOKAL, diServer]);
    expect([useAuth.getState().user?.image, (await session.getUser())?.image]).toEqual([diServer, diServer]);
    expect(await bacaAvatarLokal()).toBeNull();

    await hapusAvatar(user.id, () => {});
    expect([akun().image, (await session.getUser())?.image, await bacaAvatarLokal()]).toEqual([null, null, null]);
    expect(judulDialog()).toEqual([]);
  });

  test('stays on the phone when the upload fails, and a failed removal is told', async () => {
    standIn.server.fail({ path: '/api/profile/avatar', how: 'drop-before', times: 2 });
    standIn.server.fail({ path: '/api/me', how: 'drop-before' });
    expect(await pilihFoto()).toEqual([LOKAL]);
    expect(await bacaAvatarLokal()).toEqual(LOKAL);
    await hapusAvatar(user.id, () => {});
    expect(judulDialog()).toEqual(['Foto tersimpan offline', 'Foto belum terhapus di server']);
  });

  test('of somebody whose session has ended needs his password and another try, not a signal', async () => {
    standIn.server.state.sessions.clear();
    tundaPassword(true);
    await hapusAvatar(user.id, () => {});
    expect(useDialogs.getState().waiting[0]!.message).toMatch(/berakhir — masukkan password, lalu coba lagi\.$/);
    useDialogs.setState({ waiting: [] });
    await until(() => !useTundaPassword.getState().ditunda);
  });

  test("isn't called removed when only a proxy has answered", async () => {
    await pilihFoto();
    standIn.server.fail({ path: '/api/profile/avatar', how: { status: 200, body: null } });
    await hapusAvatar(user.id, () => {});
    expect([akun().image, judulDialog()]).toEqual([expect.any(String), ['Foto belum terhapus di server']]);
  });

  test("doesn't become the next user's when its owner has signed out meanwhile", async () => {
    const memilih = pilihFoto();
    standIn.signIn('eko');
    await memilih;
    expect([await bacaAvatarLokal(), standIn.asked()]).toEqual([null, []]);
  });

  test("isn't uploaded when the phone can't keep it", async () => {
    fileFaults.add(/^copy .*profile-avatar/);
    expect(await pilihFoto()).toEqual([]);
    expect([judulDialog(), standIn.asked()]).toEqual([['Gagal simpan foto'], []]);
  });
});

describe('a changed password', () => {
  test('is the only one that works without a network, under every name that the phone knows', async () => {
    await cacheCredential('fajar', 'lapangan', user);
    await gantiPassword('lapangan', 'sandi baru');
    for (const nama of ['fajar', user.email]) {
      expect(await verifyOffline(nama, 'lapangan')).toBeNull();
      expect(await verifyOffline(nama, 'sandi baru')).toMatchObject({ id: user.id });
    }
  });

  test('works without a network also when the app is closed as soon as the server has it', async () => {
    await cacheCredential('fajar', 'lapangan', user);
    standIn.server.fail({ path: '/api/auth/change-password', how: { lateMs: 100 } });
    const mengganti = gantiPassword('lapangan', 'sandi baru');
    await until(() => standIn.asked().length > 0);
    // Nothing that takes long is left to be done then.
    const hitung = jest.spyOn(crypto, 'pbkdf2Sha256').mockReturnValue(new Promise(() => {}));
    await mengganti;
    hitung.mockRestore();
    expect(await verifyOffline('fajar', 'sandi baru')).toMatchObject({ id: user.id });
  });

  test('never opens the account of somebody who signs in before the answer', async () => {
    await cacheCredential('fajar', 'lapangan', user);
    standIn.server.fail({ path: '/api', how: { lateMs: 100 } });
    const mengganti = gantiPassword('lapangan', 'sandi baru');
    const eko = standIn.signIn('eko');
    await mengganti;
    const masuk = [eko.email, user.email].map((nama) => verifyOffline(nama, 'sandi baru'));
    expect([...(await Promise.all(masuk)), await verifyOffline('fajar', 'lapangan')]).toEqual([null, null, null]);
  });

  test.each([
    ['is only changed where the server takes the new one', { status: 200, body: null }, 'lapangan'],
    ['counts as changed when the server has done so without a word', 'no-content', 'sandi baru'],
  ] as const)('%s', async (_, how, berlaku) => {
    await cacheCredential('fajar', 'lapangan', user);
    standIn.server.fail({ path: '/api/auth/change-password', how });
    const galat: unknown = await gantiPassword('lapangan', 'sandi baru').catch((failure: unknown) => failure);
    expect(galat && pesanGagalPassword(galat)).toBe(
      berlaku === 'lapangan' ? 'Koneksi bermasalah, coba lagi.' : undefined,
    );
    expect(await verifyOffline('fajar', berlaku)).toMatchObject({ id: user.id });
    // The session that found this out has ended again.
    await until(() => standIn.server.state.sessions.size === 1);
  });

  test('that is refused after a change without an answer may hold already, but not that of somebody else', async () => {
    const pesan = () => gantiPassword('lapangan', 'sandi baru').then(() => 'diganti', pesanGagalPassword);
    standIn.server.fail({ path: '/api/auth/change-password', how: 'gone-after' });
    expect(await pesan()).toBe('Koneksi bermasalah, coba lagi.');
    expect(await pesan()).toMatch(/password baru Anda mungkin sudah berlaku/);
    standIn.signIn('eko');
    expect(await gantiPassword('salah', 'sandi baru').catch(pesanGagalPassword)).toBe('Password saat ini salah.');
  });

  test.each([
    ['the user is asked for his password only where that is missing', true, /Sambungkan ke server dulu/],
    ['the app connects by itself where it knows the password', false, /Aplikasi menyambung sendiri/],
  ])("isn't called wrong when there is no session at the server: %s", async (_, butuhPassword, pesan) => {
    standIn.server.state.sessions.clear();
    useAuth.setState({ sesiServer: false, butuhPassword });
    const galat: unknown = await gantiPassword('lapangan', 'sandi baru').catch((failure: unknown) => failure);
    expect(pesanGagalPassword(galat)).toMatch(pesan);
  });

  test("counts as changed also when the phone can't store it", async () => {
    secureStoreFaults.add(/auth\.offline/);
    await gantiPassword('lapangan', 'sandi baru');
    await expect(gantiPassword('lapangan', 'sandi lain')).rejects.toMatchObject({ status: 400 });
  });
});

describe('the WhatsApp sheet', () => {
  const status: WaStatus = { noWa: '6281200000006', waVerified: true, gatewayReady: true };

  beforeEach(() => void jest.spyOn(Keyboard, 'dismiss').mockReturnValue());

  function buka(currentStatus: WaStatus | null) {
    const props = { visible: true, currentStatus, onClose: jest.fn(), onChanged: jest.fn() };
    return { props, ...renderHook(useNomorWa, { initialProps: props }) };
  }

  test('keeps a wrong code to be corrected, and closes on the right one', async () => {
    const { result, props } = buka(status);
    act(() => result.current.ubah({ nomor: ' 0813-1111-2222 ' }));
    standIn.server.fail({ path: '/api/profile/wa/start-otp', how: 'no-content' });
    await act(() => result.current.sendOtp());
    expect(result.current).toMatchObject({ langkah: 'otp', jeda: 60 });

    const { code } = standIn.server.state.waOtp.get('fajar')!;
    act(() => result.current.ubah({ kode: code === '000000' ? '111111' : '000000' }));
    await act(() => result.current.verifyOtp());
    expect(result.current).toMatchObject({ langkah: 'otp', pesan: expect.stringMatching(/^Kode OTP salah/) });
    expect(props.onClose).not.toHaveBeenCalled();

    act(() => result.current.ubah({ kode: code }));
    await act(() => result.current.verifyOtp());
    expect([akun().phone, judulDialog()]).toEqual(['081311112222', ['Berhasil']]);
    expect(props.onChanged).toHaveBeenCalled();
  });

  test('counts a number as verified whose answer was lost', async () => {
    const { result } = buka({ ...status, noWa: '', waVerified: false });
    act(() => result.current.ubah({ nomor: '0813-1111-2222' }));
    await act(() => result.current.sendOtp());
    act(() => result.current.ubah({ kode: standIn.server.state.waOtp.get('fajar')!.code }));
    standIn.server.fail({ path: '/api/profile/wa/verify', how: { status: 200, body: null } });
    await act(() => result.current.verifyOtp());
    expect(result.current.pesan).toBe('Koneksi bermasalah, coba lagi.');
    standIn.server.fail({ path: '/api/profile/wa/verify', how: 'drop-after' });
    standIn.server.fail({ path: '/api/profile/wa/status', how: 'drop-before' });
    await act(() => result.current.verifyOtp());
    expect(result.current.pesan).toBe('Koneksi bermasalah, coba lagi.');
    await act(() => result.current.verifyOtp());
    expect(judulDialog()).toEqual(['Berhasil']);
  });

  test.each([
    ['a refused code', status, false, /^Kode OTP salah/],
    ['a refused code while the status is unknown', null, false, /^Kode OTP salah/],
    ['an unanswered try', status, true, /^Koneksi bermasalah/],
  ])("doesn't call %s a success because the old number is verified", async (_, dikenal, hilang, pesan) => {
    const { result } = buka(dikenal);
    if (hilang) standIn.server.fail({ path: '/api/profile/wa/verify', how: 'drop-before' });
    act(() => result.current.ubah({ langkah: 'otp', nomor: akun().phone, kode: '000000' }));
    await act(() => result.current.verifyOtp());
    expect(result.current).toMatchObject({ langkah: 'otp', pesan: expect.stringMatching(pesan) });
    expect(judulDialog()).toEqual([]);
  });

  test('starts over when another number arrives, but not for the same one', async () => {
    const { result, rerender, props } = buka(status);
    await act(() => result.current.sendOtp());
    rerender({ ...props, currentStatus: { ...status } });
    expect(result.current.langkah).toBe('otp');
    rerender({ ...props, currentStatus: { ...status, noWa: '6281399990000' } });
    expect(result.current).toMatchObject({ langkah: 'input', nomor: '6281399990000', jeda: 0 });
  });

  test('keeps what was typed before the registered number was known', async () => {
    const { result, rerender, props } = buka(null);
    act(() => result.current.ubah({ nomor: '081311112222' }));
    await act(() => result.current.sendOtp());
    rerender({ ...props, currentStatus: status });
    expect(result.current).toMatchObject({ langkah: 'otp', nomor: '081311112222', jeda: 60 });
  });

  test("sends nothing while the gateway isn't ready", async () => {
    const { result } = buka({ ...status, gatewayReady: false });
    await act(() => result.current.sendOtp());
    expect([result.current.pesan, standIn.asked()]).toEqual(['Gateway WhatsApp belum ready. Hubungi admin.', []]);
  });
});

test('who signs out without a signal is told first what he then lacks until there is one', async () => {
  await cacheCredential(user.email, 'lapangan', user);
  const akibat = async (type: 'none' | 'unknown') => {
    useNetStore.setState({ type, isConnected: type !== 'none' });
    useDialogs.setState({ waiting: [] });
    await confirmLogout(0);
    return /sekarang, (.*) setelah ada sinyal/.exec(useDialogs.getState().waiting[0]!.message!)?.[1];
  };
  expect(await akibat('none')).toMatch(/^daftar tugas/);
  const jam = jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 15 * DAY_MS);
  expect([await akibat('none'), await akibat('unknown')]).toEqual(['Anda baru bisa masuk lagi', undefined]);
  jam.mockRestore();
});

test('who signs out on a borrowed phone is told that what he hasn’t sent can only go from there', async () => {
  useDialogs.setState({ waiting: [] });
  await confirmLogout(3);
  expect(useDialogs.getState().waiting[0]!.message).toMatch(/hanya bisa dikirim dari HP ini[^]*^3 item/m);
});
