import { fireEvent, screen } from '@testing-library/react-native';

import { renderPiece } from '@/testing/render';

import { bisaPilihUlp, PemilihUlp } from './PemilihUlp';

const KOTA = { key: 'KOTA', label: 'Kota' };

test('a chosen unit can be lifted, also when the answer names none any more', () => {
  expect([bisaPilihUlp([KOTA], null), bisaPilihUlp([], KOTA)]).toEqual([false, true]);
  const onPilih = jest.fn();
  renderPiece(<PemilihUlp ulp={KOTA} opsi={[]} onPilih={onPilih} />);
  fireEvent.press(screen.getByText('Kota'));
  fireEvent.press(screen.getByText('Semua ULP'));
  expect(onPilih).toHaveBeenCalledWith(null);
});
