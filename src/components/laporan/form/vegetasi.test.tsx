import { fireEvent, screen } from '@testing-library/react-native';

import { useForm } from '@/shared/form/use-form';
import { renderPiece } from '@/testing/render';

import { BarisJumlahPohon } from './vegetasi';

test('of a number of trees that is at its limit, one minus takes one off, whatever was pressed or typed before', () => {
  function Pohon() {
    return <BarisJumlahPohon form={useForm({ kind: 'new' }, () => ({ jumlah: 9999 }))} />;
  }
  renderPiece(<Pohon />);
  const jumlah = screen.getByLabelText('Jumlah Pohon');
  fireEvent.changeText(jumlah, '99999');
  for (const tombol of ['Tambah', 'Tambah', 'Kurangi']) {
    for (const acara of ['pressIn', 'pressOut', 'press']) fireEvent(screen.getByLabelText(tombol), acara);
  }
  expect(jumlah.props.value).toBe('9998');
});
