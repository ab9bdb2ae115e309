import { act, screen } from '@testing-library/react-native';

import { useAuth } from '@/shared/auth/store';
import { setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { renderPiece } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { BelumTermuat } from './Kosong';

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
