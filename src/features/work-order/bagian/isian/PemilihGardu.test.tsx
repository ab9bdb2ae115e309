import { act, fireEvent, screen } from '@testing-library/react-native';

import { BELUM_ADA_GARDU } from '@/features/gardu/data/pilihan';
import { stopClock } from '@/testing/clock';
import { renderPiece } from '@/testing/render';
import { deliver, emptyReplica } from '@/testing/replika';
import { signIn } from '@/testing/sign-in';

import { barisKeGarduWo } from '../../buat/gardu';
import { PemilihGardu } from './PemilihGardu';

afterEach(() => jest.useRealTimers());

test('the substations are there again once the unit that narrowed them was merged into another one', async () => {
  await emptyReplica();
  signIn({ role: 'ADMIN' });
  const gardu = (kode_gardu: string, ulp: string) => ({ kode_gardu, ulp, ulp_key: ulp.toUpperCase() });
  await deliver('aset_gardu', [gardu('GT-1', 'Kota'), gardu('GT-2', 'Timur')]);
  renderPiece(<PemilihGardu terpilih={[]} onUbah={() => {}} disabled={false} />);
  await screen.findByText('GT-2');

  fireEvent.press(screen.getByRole('button', { name: /^ULP/ }));
  fireEvent.press(await screen.findByRole('button', { name: 'Kota' }));
  await act(async () => {});
  expect(screen.queryByText('GT-2')).toBeNull();
  await deliver('aset_gardu', [gardu('GT-1', 'Timur'), gardu('GT-2', 'Timur')]);
  expect(await screen.findByText('GT-2')).toBeTruthy();
});

test('a search before the register has come calls no substation missing', async () => {
  await emptyReplica();
  signIn({ role: 'ADMIN' });
  renderPiece(<PemilihGardu terpilih={[]} onUbah={() => {}} disabled={false} />);
  fireEvent.changeText(screen.getByPlaceholderText(/^Cari kode/), 'GT-1');
  await act(() => new Promise((resolve) => setTimeout(resolve, 500)));
  expect(await screen.findByText(BELUM_ADA_GARDU)).toBeTruthy();
});

test('a double tap on a chosen substation takes out only that one', async () => {
  const ubah = jest.fn();
  const terpilih = ['GT-1', 'GT-2'].map((kode) => barisKeGarduWo({ id: kode, kode_gardu: kode }));
  renderPiece(<PemilihGardu terpilih={terpilih} onUbah={ubah} disabled={false} />);
  await act(() => new Promise(setImmediate));
  stopClock();
  for (const kode of ['GT-1', 'GT-2']) fireEvent.press(screen.getByLabelText(`Lepas ${kode}`));
  expect(ubah.mock.calls).toEqual([[[terpilih[1]]]]);
});
