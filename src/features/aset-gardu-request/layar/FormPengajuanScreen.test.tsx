import { fireEvent, screen } from '@testing-library/react-native';

import { useDialogs } from '@/shared/ui/dialog/dialog';
import { advance, advanceUntil, stopClock } from '@/testing/clock';
import { setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { BuatGarduScreen } from './FormPengajuanScreen';

beforeAll(emptyPhone);

test('a half-filled request is refused for approval, and kept as a draft without a signal', async () => {
  stopClock();
  setSinyal(false);
  signIn({ role: 'TL_ULP' });
  renderScreen(<BuatGarduScreen />);
  fireEvent.changeText(screen.getByLabelText('Kode Gardu'), 'LWK9777');

  fireEvent.press(screen.getByRole('button', { name: 'Kirim untuk Verifikasi' }));
  await advance();
  expect(screen.getByText(/isian perlu dilengkapi/)).toBeTruthy();
  expect(useDialogs.getState().waiting).toEqual([]);

  fireEvent.press(screen.getByRole('button', { name: 'Simpan Draf' }));
  await advanceUntil(() => useDialogs.getState().waiting.length > 0);
  expect(useDialogs.getState().waiting).toMatchObject([{ message: expect.stringContaining('Draf tersimpan di') }]);
});
