import { fireEvent, screen } from '@testing-library/react-native';

import { renderPiece } from '@/testing/render';

import { BarisAntrean } from './BarisAntrean';

test('a tap shows what can be done with one piece of work, and the next tap on it hides that again', () => {
  const isi = { penanda: null, pertama: false, terakhir: false, onAksi: jest.fn() };
  renderPiece(
    <>
      <BarisAntrean {...isi} kunci="a" judul="Tiang miring" aksi="Mulai" />
      <BarisAntrean {...isi} kunci="b" judul="Pohon tumbang" aksi="Lanjutkan draf" />
    </>,
  );
  const ketuk = (judul: string) => {
    fireEvent.press(screen.getByText(judul));
    return ['Mulai', 'Lanjutkan draf'].filter((aksi) => screen.queryByText(aksi));
  };
  expect([ketuk('Tiang miring'), ketuk('Pohon tumbang'), ketuk('Pohon tumbang')]).toEqual([
    ['Mulai'],
    ['Lanjutkan draf'],
    [],
  ]);
});
