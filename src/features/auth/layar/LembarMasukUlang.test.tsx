import { act, screen, userEvent } from '@testing-library/react-native';

import { setAppState } from '@/platform/app-state/index.node';
import { useAuth, type HasilSambungUlang } from '@/shared/auth/store';
import { tanyakanPassword } from '@/shared/auth/tanya-password';
import { useNetStore } from '@/shared/network/net';
import { answerDialog, showDialog, useDialogs } from '@/shared/ui/dialog/dialog';
import { MINUTE_MS } from '@/shared/util/durasi';
import { advance } from '@/testing/clock';
import { renderPiece } from '@/testing/render';
import { testUser } from '@/testing/sign-in';

import { LembarMasukUlang } from './LembarMasukUlang';

const user = testUser({ id: 'u1', name: 'Fajar Nugroho', email: 'fajar@kantor.example' });

const sambungUlang = jest.fn<Promise<HasilSambungUlang>, [string?]>();
const password = () => screen.getByLabelText('Password');
const terbuka = () => screen.queryByText('Sambungkan ke server') !== null;
const tekan = (nama: string) =>
  userEvent.setup({ advanceTimers: jest.advanceTimersByTime }).press(screen.getByRole('button', { name: nama }));

beforeEach(async () => {
  jest.useFakeTimers();
  sambungUlang.mockReset();
  useNetStore.setState({ type: 'unknown' });
  useAuth.setState({ user, sesiServer: false, butuhPassword: true, sambungUlang });
  renderPiece(<LembarMasukUlang />);
  await advance(1000);
});

test('asks only while the password can bring the server back', async () => {
  expect(terbuka()).toBe(true);
  for (const [halangan, kembali] of [
    [() => useNetStore.setState({ type: 'none' }), () => useNetStore.setState({ type: 'unknown' })],
    [() => useAuth.setState({ sesiServer: true }), () => useAuth.setState({ sesiServer: false })],
    [() => useAuth.setState({ butuhPassword: false }), () => useAuth.setState({ butuhPassword: true })],
    [() => useAuth.setState({ user: null }), () => useAuth.setState({ user })],
  ] as const) {
    act(halangan);
    await advance(1000);
    expect(terbuka()).toBe(false);
    act(kembali);
    await advance(1000);
    expect(terbuka()).toBe(true);
  }
});

test.each([
  ['sandi-salah', 'Password salah, atau sudah diganti di server.'],
  ['offline', 'Server belum terjangkau. Coba lagi sebentar lagi.'],
  ['perlu-update', 'Versi aplikasi ini belum mengenali data akun Anda. Perbarui aplikasi lalu coba lagi.'],
  ['tidak-perlu', null],
] as const)('the answer "%s" is told as %j', async (hasil, pesan) => {
  sambungUlang.mockResolvedValue(hasil);
  await userEvent.setup({ advanceTimers: jest.advanceTimersByTime }).type(password(), '  ', { submitEditing: true });
  expect(sambungUlang.mock.calls).toEqual([['  ']]);
  if (pesan === null) expect(screen.queryByRole('alert')).toBeNull();
  else expect(screen.getByRole('alert')).toHaveTextContent(pesan);
  expect(password()).toHaveDisplayValue(pesan === null ? '' : '  ');
  expect(screen.queryByText(/^Lupa password\?/) !== null).toBe(hasil === 'sandi-salah');
});

test('"Nanti" keeps the question away for half an hour, but not while the server is being asked', async () => {
  let jawab = (_hasil: HasilSambungUlang) => {};
  sambungUlang.mockReturnValue(new Promise((resolve) => (jawab = resolve)));
  await userEvent.setup({ advanceTimers: jest.advanceTimersByTime }).type(password(), 'rahasia');
  await tekan('Sambungkan');
  await tekan('Nanti');
  await advance(1000);
  expect(terbuka()).toBe(true);

  jawab('offline');
  await advance(0);
  await tekan('Nanti');
  await advance(29 * MINUTE_MS);
  expect(terbuka()).toBe(false);
  await advance(MINUTE_MS);
  expect(terbuka()).toBe(true);
  expect(password()).toHaveDisplayValue('');
  expect(screen.queryByRole('alert')).toBeNull();
});

test('the half hour after "Nanti" goes on while the phone sleeps', async () => {
  await tekan('Nanti');
  await advance(MINUTE_MS);
  act(() => setAppState('background'));
  // Moves the clock, but no timer.
  jest.setSystemTime(Date.now() + 28 * MINUTE_MS);
  act(() => setAppState('active'));
  await advance(1000);
  expect(terbuka()).toBe(false);
  await advance(MINUTE_MS);
  expect(terbuka()).toBe(true);
});

test('a password that was shown is hidden when the signal brings the question back', async () => {
  const tangan = userEvent.setup({ advanceTimers: jest.advanceTimersByTime });
  await tangan.type(password(), 'rahasia');
  await tekan('Tampilkan password');
  expect(password()).toHaveProp('secureTextEntry', false);
  for (const type of ['none', 'unknown'] as const) {
    act(() => useNetStore.setState({ type }));
    await advance(1000);
  }
  expect(password()).toHaveDisplayValue('rahasia');
  expect(password()).toHaveProp('secureTextEntry', true);
});

test('who has put the question off and is told of the missing password gets it once he has read that', async () => {
  await tekan('Nanti');
  await advance(1000);
  act(() => {
    tanyakanPassword();
    showDialog('Sinkron dimulai', 'Pengiriman berjalan setelah Anda memasukkan password.');
  });
  await advance(1000);
  expect(terbuka()).toBe(false);
  act(() => answerDialog(useDialogs.getState().waiting[0]!));
  await advance(1000);
  expect(terbuka()).toBe(true);
});
