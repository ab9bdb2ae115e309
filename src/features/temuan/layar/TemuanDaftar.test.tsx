import { act, fireEvent, screen } from '@testing-library/react-native';
import type { ReactElement } from 'react';

import { apiClient } from '@/shared/api/client';
import { useAuth } from '@/shared/auth/store';
import { tundaPassword, useTundaPassword } from '@/shared/auth/tanya-password';
import { setSinyal } from '@/testing/laporan';
import { layOutHeader } from '@/testing/layout';
import { emptyPhone } from '@/testing/phone';
import { renderPiece } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { TemuanDaftar } from './TemuanDaftar';

beforeEach(emptyPhone);

test('findings that couldn’t be read are neither counted as 0 nor said to be none', async () => {
  signIn({ role: 'MANAGER_ULP' });
  setSinyal(false);
  const minta = jest.spyOn(apiClient, 'get').mockRejectedValue(new Error('Network Error'));
  renderPiece(<TemuanDaftar gardu={false} />);
  layOutHeader();
  await screen.findByText('Anda sedang offline — data akan muncul setelah koneksi kembali');
  expect(screen.queryByText('Aktif')).toBeNull();

  act(() => setSinyal(true));
  await screen.findByRole('button', { name: 'Coba lagi' });
  expect(screen.queryByText('Aktif')).toBeNull();
  fireEvent.press(screen.getByRole('tab', { name: 'Rekap Data' }));
  expect(screen.queryByText('Belum ada temuan pada periode ini.')).toBeNull();

  minta.mockResolvedValue({ data: { temuan: [] } } as never);
  fireEvent.press(screen.getByRole('button', { name: 'Coba lagi' }));
  await screen.findByText('Belum ada temuan pada periode ini.');
});

test('who has put off the question for his password gets it back where he reads a list again, but not without a signal', async () => {
  signIn({ role: 'MANAGER_ULP' }, { sesiServer: false });
  useAuth.setState({ butuhPassword: true });
  setSinyal(true);
  tundaPassword(true);
  jest.spyOn(apiClient, 'get').mockRejectedValue(new Error('Sesi tidak dikenal'));
  renderPiece(<TemuanDaftar gardu={false} />);
  layOutHeader();
  fireEvent.press(screen.getByRole('tab', { name: 'Rekap Data' }));
  await screen.findByText('Data akan muncul setelah Anda memasukkan password');
  const setelah = async (baca: () => void) => {
    act(baca);
    await act(() => new Promise((lanjut) => setTimeout(lanjut, 10)));
    return useTundaPassword.getState().ditunda ? 'ditunda' : 'ditanya';
  };
  const tombol = await screen.findByRole('button', { name: 'Coba lagi' });
  const cobaLagi = () => fireEvent.press(tombol);
  const tarik = () => {
    const { refreshControl } = screen.root.findAll(({ props }) => !!props.refreshControl)[0]!.props;
    (refreshControl as ReactElement<{ onRefresh: () => void }>).props.onRefresh();
  };
  act(() => setSinyal(false));
  expect(await setelah(cobaLagi)).toBe('ditunda');
  act(() => setSinyal(true));
  expect(await setelah(cobaLagi)).toBe('ditanya');
  act(() => tundaPassword(true));
  expect(await setelah(tarik)).toBe('ditanya');
});
