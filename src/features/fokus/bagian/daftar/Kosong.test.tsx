import { act, fireEvent, screen } from '@testing-library/react-native';

import { useAuth } from '@/shared/auth/store';
import { tundaPassword, useTundaPassword } from '@/shared/auth/tanya-password';
import { setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { renderPiece } from '@/testing/render';
import { signIn } from '@/testing/sign-in';
import { until } from '@/testing/until';

import { BelumTermuat, Kosong } from './Kosong';

test('nobody who has a signal is sent to look for one', async () => {
  await emptyPhone();
  signIn('u1');
  renderPiece(<BelumTermuat apa="Daftar tugas" memuat={false} onCobaLagi={jest.fn()} />);
  screen.getByText('Daftar tugas gagal dimuat.');
  act(() => signIn('u1', { sesiServer: false }));
  screen.getByText(/^Daftar tugas belum ada di HP ini\. Sesi sedang offline\. Aplikasi menyambung sendiri/);
  act(() => useAuth.setState({ butuhPassword: true }));
  screen.getByText('Daftar tugas belum ada di HP ini. Sesi sedang offline: masukkan password dulu.');
  act(() => setSinyal(false));
  screen.getByText('Daftar tugas belum ada di HP ini. Cari tempat yang ada sinyal.');
});

test('who looks for new tasks, and lacks only his password, is asked for it', async () => {
  signIn('u1', { sesiServer: false });
  useAuth.setState({ butuhPassword: true });
  setSinyal(true);
  tundaPassword(true);
  const periksa = jest.fn();
  renderPiece(<Kosong judul="Tidak ada tugas" isi="" memuat={false} onPeriksa={periksa} />);
  fireEvent.press(screen.getByRole('button', { name: 'Periksa tugas baru' }));
  await until(() => !useTundaPassword.getState().ditunda);
  expect(periksa).toHaveBeenCalled();
});
