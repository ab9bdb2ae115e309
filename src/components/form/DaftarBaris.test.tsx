import { fireEvent, render, screen } from '@testing-library/react-native';

import { RowSummaryCard } from './DaftarBaris';

test.each([
  ['ITEM #12 ', ['12', 'Ganti FCO']],
  ['2 ITEM', ['Ganti FCO']],
])('the folded row %j shows %j, and its buttons name it', (badge, teks) => {
  const onRemove = jest.fn();
  render(<RowSummaryCard badge={badge} sentence="Ganti FCO" chip="" onEdit={() => {}} onRemove={onRemove} />);
  expect(screen.getAllByText(/./).map(({ props }): unknown => props.children)).toEqual(teks);
  fireEvent.press(screen.getByRole('button', { name: 'Hapus Ganti FCO' }));
  expect(onRemove).toHaveBeenCalledTimes(1);
});
