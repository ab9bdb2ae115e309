import { act, fireEvent, screen } from '@testing-library/react-native';

import { setAppState } from '@/platform/app-state/index.node';
import { useAuth } from '@/shared/auth/store';
import { tundaPassword, useTundaPassword } from '@/shared/auth/tanya-password';
import { advanceUntil, stopClock } from '@/testing/clock';
import { setSinyal } from '@/testing/laporan';
import { layOutHeader } from '@/testing/layout';
import { emptyPhone } from '@/testing/phone';
import { renderPiece } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { notifikasiApi } from '../api';
import { BATAS_HALAMAN, normalisasiHalaman } from '../rekaman';
import { NotifikasiScreen } from './NotifikasiScreen';

// Jest takes the library's built file, in which Babel doesn't recognise all functions of the gesture as worklets. This is the
// source, as on a phone.
jest.mock('react-native-gesture-handler/ReanimatedSwipeable', () =>
  jest.requireActual<object>('react-native-gesture-handler/src/components/ReanimatedSwipeable'),
);

test('the notices of an inbox that was left open overnight without a signal are yesterday’s', async () => {
  await emptyPhone();
  setSinyal(true);
  signIn({ role: 'YANTEK' });
  useAuth.setState({ sesiServer: true });
  const rows = [{ id: 1, judul: 'Tugas baru', createdAt: '2026-12-31T20:00:00+08:00' }];
  jest.spyOn(notifikasiApi, 'daftar').mockResolvedValue(normalisasiHalaman({ rows, belumDibaca: 1 }));
  jest.spyOn(notifikasiApi, 'tindakan').mockResolvedValue([]);
  stopClock(new Date('2026-12-31T23:50:00+08:00'));
  renderPiece(<NotifikasiScreen />);
  layOutHeader();
  await advanceUntil(() => screen.queryByText('Hari ini'));
  act(() => setSinyal(false));
  act(() => setAppState('background'));
  jest.setSystemTime(new Date('2027-01-01T07:15:00+08:00'));
  act(() => setAppState('active'));
  expect(screen.getByText('Kemarin')).toBeTruthy();
  expect(screen.getByText('20:00')).toBeTruthy();
});

test('when older notices can’t be read, those that are there don’t pass for all', async () => {
  await emptyPhone();
  setSinyal(true);
  signIn({ role: 'YANTEK' });
  useAuth.setState({ sesiServer: true });
  const tugas = (id: number) => ({ id, judul: `Tugas ${id}`, createdAt: `2026-12-${id}T20:00:00+08:00` });
  jest.spyOn(notifikasiApi, 'tindakan').mockResolvedValue([]);
  const daftar = jest
    .spyOn(notifikasiApi, 'daftar')
    // A page is full, whether or not this version knows all of its notices.
    .mockResolvedValueOnce(normalisasiHalaman({ rows: [tugas(21), ...Array<null>(BATAS_HALAMAN - 1).fill(null)] }))
    .mockRejectedValue(new Error('500'));
  stopClock(new Date('2026-12-31T10:00:00+08:00'));
  renderPiece(<NotifikasiScreen />);
  layOutHeader();
  await advanceUntil(() => screen.queryByText('Masih ada notifikasi lain, tetapi belum bisa dimuat.'));
  daftar.mockResolvedValue(normalisasiHalaman({ rows: [tugas(11)] }));
  fireEvent.press(screen.getByRole('button', { name: 'Coba lagi' }));
  await advanceUntil(() => screen.queryByText('Tugas 11'));
  expect(screen.queryByText(/^Masih ada/)).toBeNull();
});

test('who lacks only his password can type it in the inbox', async () => {
  await emptyPhone();
  setSinyal(true);
  signIn({ role: 'YANTEK' }, { sesiServer: false });
  useAuth.setState({ butuhPassword: true });
  tundaPassword(true);
  stopClock();
  renderPiece(<NotifikasiScreen />);
  layOutHeader();
  fireEvent.press(screen.getByRole('button', { name: 'Masukkan password' }));
  await advanceUntil(() => !useTundaPassword.getState().ditunda);
});
