import { act, fireEvent, screen } from '@testing-library/react-native';
import Database from 'lucide-react-native/icons/database';

import { EmptyState } from '@/components/daftar/EmptyState';
import { useAuth } from '@/shared/auth/store';
import { tundaPassword, useTundaPassword } from '@/shared/auth/tanya-password';
import { KeadaanGagal } from '@/shared/ui/Keadaan';
import { setSinyal } from '@/testing/laporan';
import { renderPiece } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { KotakGagal } from './keadaan';

const muat = jest.fn();

test.each([
  ['a register', () => <EmptyState variant="error" Icon={Database} title="" actionLabel="Coba lagi" onAction={muat} />],
  ['a part of a detail', () => <KotakGagal pesan="" onUlang={muat} />],
  ['a detail', () => <KeadaanGagal onCobaLagi={muat} />],
])('who has put off the question for his password gets it back where he loads %s again', async (_, keadaan) => {
  signIn({}, { sesiServer: false });
  useAuth.setState({ butuhPassword: true });
  setSinyal(true);
  tundaPassword(true);
  muat.mockClear();
  renderPiece(keadaan());
  fireEvent.press(screen.getByText('Coba lagi'));
  await act(() => new Promise((lanjut) => setTimeout(lanjut, 10)));
  expect([useTundaPassword.getState().ditunda, muat.mock.calls.length]).toEqual([false, 1]);
});
