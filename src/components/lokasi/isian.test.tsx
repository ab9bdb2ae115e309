import { fireEvent, render, screen } from '@testing-library/react-native';
import MapPin from 'lucide-react-native/icons/map-pin';
import { useState } from 'react';

import { KolomKoordinat } from './KolomKoordinat';
import { KoordinatTerkunci } from './KoordinatTerkunci';
import { MiniMap } from './MiniMap';
import { TombolSumberKoordinat } from './TombolSumberKoordinat';

test('a field shortens a long text only as long as nobody types in it, and never changes it', () => {
  const onChangeText = jest.fn();
  function Formulir() {
    const [teks, setTeks] = useState('-8.67051234');
    return <KolomKoordinat label="Lat" value={teks} onChangeText={(baru) => (onChangeText(baru), setTeks(baru))} />;
  }
  render(<Formulir />);
  const isian = screen.getByLabelText('Latitude');
  expect(isian.props.value).toBe('-8.670512');
  fireEvent(isian, 'focus');
  expect(isian.props.value).toBe('-8.67051234');
  fireEvent(isian, 'blur');
  expect(onChangeText).not.toHaveBeenCalled();
  fireEvent.changeText(isian, '-8,6');
  expect(isian.props.value).toBe('-8,6');
});

test.each([
  [{ latitude: '-8.1', longitude: null }, 'Koordinat terkunci -8.100000, —. Dari titik temuan'],
  [{ latitude: 'n/a', longitude: '', terkunci: false }, 'Koordinat n/a, —. Dari titik temuan'],
  [{ latitude: 0, longitude: ' ', sumber: 'Titik gardu' }, 'Koordinat terkunci 0.000000,  . Titik gardu'],
])('a point that may not be changed reads %j', (props, label) => {
  render(<KoordinatTerkunci {...props} />);
  expect(screen.getByLabelText(label)).toBeTruthy();
});

test.each([
  ['a point', { latitude: 0, longitude: 0 }, 'Buka peta interaktif'],
  ['a latitude that does not exist', { latitude: 91, longitude: 0 }, null],
  ['no longitude', { latitude: -8.5, longitude: null }, null],
  ['an unreadable one', { latitude: -8.5, longitude: NaN }, null],
])('under the fields, with %s', (_, titik, label) => {
  const onExpand = jest.fn();
  const { rerender } = render(<MiniMap {...titik} onExpand={onExpand} />);
  fireEvent.press(label ? screen.getByLabelText(label) : screen.getByText('Tap untuk pilih di peta'));
  expect(onExpand).toHaveBeenCalledTimes(1);

  rerender(<MiniMap {...titik} />);
  expect(screen.queryByText('Koordinat belum tersedia') === null).toBe(label !== null);
});

test('a source that is working can not be tapped and is not dimmed', () => {
  const onPress = jest.fn();
  const tombol = { Icon: MapPin, judul: 'Baca dari Foto', keterangan: 'Membaca stempel…', onPress };
  const { rerender } = render(<TombolSumberKoordinat {...tombol} disabled memuat />);
  const label = 'Baca dari Foto. Membaca stempel…';
  fireEvent.press(screen.getByLabelText(label));
  expect(screen.getByLabelText(label)).toBeDisabled();
  expect(screen.getByLabelText(label)).toBeBusy();
  expect(screen.getByLabelText(label)).not.toHaveStyle({ opacity: 0.5 });

  rerender(<TombolSumberKoordinat {...tombol} disabled />);
  fireEvent.press(screen.getByLabelText(label));
  expect(screen.getByLabelText(label)).toHaveStyle({ opacity: 0.5 });
  expect(onPress).not.toHaveBeenCalled();

  rerender(<TombolSumberKoordinat {...tombol} aktif />);
  fireEvent.press(screen.getByLabelText(label));
  expect(onPress).toHaveBeenCalledTimes(1);
  expect(screen.getByLabelText(label)).toBeSelected();
});
