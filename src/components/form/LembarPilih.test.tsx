import { fireEvent, screen } from '@testing-library/react-native';

import { renderPiece } from '@/testing/render';

import { LembarPilih } from './LembarPilih';

const PENYULANG = ['Apel', 'Belimbing', 'Ceri', 'Duku', 'Jambu', 'Kelapa', 'Mangga'].map((judul, n) => ({
  key: `p${n}`,
  judul,
  keterangan: `ULP ${judul === 'Duku' ? 'Kuta' : 'Ubud'}`,
  info: `${n} segmen`,
}));

const cari = (teks: string) => fireEvent.changeText(screen.getByPlaceholderText('Cari…'), teks);

test('searches the second line too, or as its caller searches, and hands over the key', () => {
  const onPilih = jest.fn();
  const onClose = jest.fn();
  const lembar = (saring?: () => typeof PENYULANG) => (
    <LembarPilih visible judul="Penyulang" opsi={PENYULANG} onPilih={onPilih} onClose={onClose} saring={saring} />
  );
  renderPiece(lembar());
  cari(' kuta');
  expect(screen.getByText('1 dari 7 pilihan')).toBeTruthy();
  fireEvent.press(screen.getByText('ULP Kuta'));
  expect(onPilih).toHaveBeenCalledWith('p3');
  expect(onClose).toHaveBeenCalled();

  screen.rerender(lembar(() => PENYULANG.slice(5)));
  cari('apa saja');
  expect(screen.getByText('6 segmen')).toBeTruthy();
  expect(screen.queryByText('Apel')).toBeNull();
});
