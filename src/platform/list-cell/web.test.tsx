import { render, screen } from '@testing-library/react-native';

import { LIST_CELL } from './index.web';

test('a size that is told late reaches the place which the cell has now, and none once the cell is gone', () => {
  const Cell = LIST_CELL!;
  const [before, now] = [jest.fn(), jest.fn()];
  const { rerender, unmount } = render(<Cell testID="cell" onLayout={before} />);
  const tell = screen.getByTestId('cell').props.onLayout as (event: object) => void;

  rerender(<Cell testID="cell" onLayout={now} />);
  tell({});
  expect([before.mock.calls.length, now.mock.calls.length]).toEqual([0, 1]);
  unmount();
  tell({});
  expect(now).toHaveBeenCalledTimes(1);
});
