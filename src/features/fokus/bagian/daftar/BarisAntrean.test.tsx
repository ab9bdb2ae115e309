import { fireEvent, screen } from '@testing-library/react-native';
import { StyleSheet, View, type ViewStyle } from 'react-native';

import { Text } from '@/shared/ui/Text';
import { renderPiece } from '@/testing/render';

import { BarisAntrean } from './BarisAntrean';

const ISI = { penanda: null, pertama: false, terakhir: false, onAksi: jest.fn() };

test('a narrow row cuts off what stands behind the state, and never "Tersimpan · menunggu sinyal" in its middle', () => {
  renderPiece(
    <BarisAntrean {...ISI} kunci="a" judul="Pohon" aksi="Mulai" pil keadaan="Tersimpan · menunggu sinyal" info="ROW" />,
  );
  expect(screen.getByText('Tersimpan · menunggu sinyal · ROW').props.numberOfLines).toBe(1);
});

test('a tap shows what can be done with one piece of work, and the next tap on it hides that again', () => {
  renderPiece(
    <>
      <BarisAntrean {...ISI} kunci="a" judul="Tiang miring" aksi="Mulai" />
      <BarisAntrean {...ISI} kunci="b" judul="Pohon tumbang" aksi="Lanjutkan draf" />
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

test('a row that moves from the top of the queue to its end keeps a width for each border, or a phone would draw it empty', () => {
  const baris = (letak: object) => <BarisAntrean {...ISI} {...letak} kunci="a" judul="Pohon" aksi="Mulai" />;
  const { rerender } = renderPiece(baris({ pertama: true }));
  rerender(baris({ terakhir: true }));
  const gaya = screen.UNSAFE_getAllByType(View).map(({ props }) => StyleSheet.flatten(props.style as ViewStyle));
  expect(gaya.find((satu) => satu?.overflow === 'hidden')).toMatchObject({ borderTopWidth: 0 });
});

test('the marker stands in for a photo only while that can’t be loaded', () => {
  const isi = { kunci: 'a', judul: 'LWK0001', aksi: 'Ukur', onAksi: jest.fn(), pertama: false, terakhir: false };
  const { unmount } = renderPiece(
    <BarisAntrean {...isi} foto="https://cdn/foto/1.jpg" penanda={<Text>penanda</Text>} />,
  );
  const saat = (kejadian: 'error' | 'load') => {
    fireEvent(screen.UNSAFE_getByType('Image' as never), kejadian);
    return screen.queryByText('penanda') !== null;
  };
  expect([saat('load'), saat('error'), saat('load')]).toEqual([false, true, false]);
  // Before the session's token is read, which would draw the photo once more.
  unmount();
});
