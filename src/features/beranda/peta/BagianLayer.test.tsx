import { fireEvent, screen } from '@testing-library/react-native';
import Briefcase from 'lucide-react-native/icons/briefcase';

import { renderPiece } from '@/testing/render';

import { BagianLayer } from './BagianLayer';

const LAYER = [
  { key: 'gardu', label: 'Gardu' },
  { key: 'jtm', label: 'JTM' },
  { key: 'jtr', label: 'JTR', disabled: true },
];

test.each([
  [[], 'Belum ada layer aktif', false, ['gardu', 'jtm']],
  [['gardu', 'lain'], '1 dari 2 layer aktif · 2 filter', 'mixed', ['gardu', 'jtm']],
  [['gardu', 'jtm', 'jtr'], '2 dari 2 layer aktif · 2 filter', true, []],
])('with %j on', (aktif, jumlah, semua, sesudah) => {
  const onChange = jest.fn();
  renderPiece(
    <BagianLayer
      Icon={Briefcase}
      title="Layer"
      options={LAYER}
      selected={new Set(aktif)}
      onChange={onChange}
      filters={{ gardu: { ulp: ['A'], zona: ['B'] }, lain: { ulp: ['A'] } }}
    />,
  );
  expect(screen.getByText(jumlah)).toBeTruthy();
  const pilihSemua = screen.getByRole('checkbox', { name: 'Pilih semua layer' });
  expect(pilihSemua.props.accessibilityState.checked).toBe(semua);
  fireEvent.press(pilihSemua);
  expect([...onChange.mock.calls[0][0]]).toEqual(sesudah);

  const jtr = screen.getByRole('checkbox', { name: /^JTR/ });
  expect(jtr.props.accessibilityState.checked).toBe(false);
  fireEvent.press(jtr);
  expect(onChange).toHaveBeenCalledTimes(1);
  // Layers that this sheet doesn't offer stay as they are.
  fireEvent.press(screen.getByRole('checkbox', { name: 'Gardu' }));
  expect([...onChange.mock.calls[1][0]]).toEqual(aktif.length > 0 ? aktif.filter((key) => key !== 'gardu') : ['gardu']);
});
