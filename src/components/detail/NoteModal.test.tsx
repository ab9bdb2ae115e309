import { fireEvent, screen } from '@testing-library/react-native';
import { useState } from 'react';

import { Text } from '@/shared/ui/Text';
import { renderPiece } from '@/testing/render';

import { NoteModal, type NoteModalProps } from './NoteModal';

const kirim = jest.fn<boolean, [string]>();

function Layar({ ingatTeks }: Pick<NoteModalProps, 'ingatTeks'>) {
  const [visible, setVisible] = useState(false);
  return (
    <>
      <Text onPress={() => setVisible(true)}>buka</Text>
      <NoteModal
        visible={visible}
        title="Alasan Penolakan"
        placeholder="Tulis alasan"
        required
        panjangMinimal={5}
        ingatTeks={ingatTeks}
        submitting={false}
        tombolDiKaki="Tolak Request"
        onClose={() => setVisible(false)}
        onSubmit={(note) => kirim(note) && setVisible(false)}
      />
    </>
  );
}

const isian = () => screen.getByPlaceholderText('Tulis alasan');
const tekan = (label: string) => fireEvent.press(screen.getByText(label));

test('a required note has its least length without the blanks around it', () => {
  renderPiece(<Layar />);
  tekan('buka');
  fireEvent.changeText(isian(), '  kode  ');
  tekan('Tolak Request');
  expect(kirim).not.toHaveBeenCalled();
  fireEvent.changeText(isian(), '  kodes ');
  tekan('Tolak Request');
  expect(kirim).toHaveBeenCalledWith('kodes');
});

test.each([
  { kisah: 'starts empty again', ingatTeks: false, terkirim: null, teks: '' },
  { kisah: 'keeps an abandoned text', ingatTeks: true, terkirim: null, teks: 'Foto buram' },
  { kisah: 'keeps a text that could not be sent', ingatTeks: true, terkirim: false, teks: 'Foto buram' },
  { kisah: 'forgets a text that was sent', ingatTeks: true, terkirim: true, teks: '' },
])('the second opening $kisah', ({ ingatTeks, terkirim, teks }) => {
  renderPiece(<Layar ingatTeks={ingatTeks} />);
  tekan('buka');
  fireEvent.changeText(isian(), 'Foto buram');
  if (terkirim !== null) {
    kirim.mockReturnValueOnce(terkirim);
    tekan('Tolak Request');
  }
  if (!terkirim) tekan('Batal');
  tekan('buka');
  expect(isian().props.value).toBe(teks);
});

test.each([
  ['slips away', () => fireEvent(isian(), 'requestClose'), 'Foto buram'],
  ['is cancelled', () => tekan('Batal'), ''],
])('the reason against a measurement, when its sheet %s', (_, tutup, teks) => {
  renderPiece(<Layar ingatTeks="sampai-batal" />);
  tekan('buka');
  fireEvent.changeText(isian(), 'Foto buram');
  tutup();
  tekan('buka');
  expect(isian().props.value).toBe(teks);
});
