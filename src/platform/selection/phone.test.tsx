import { render, screen } from '@testing-library/react-native';
import { Pressable } from 'react-native';

import type * as Phone from './index';

const { selectionProps } = jest.requireActual<typeof Phone>('./index.ts');

test('a screen reader also tells that a box is not ticked', () => {
  render(<Pressable role="checkbox" {...selectionProps('checkbox', false)} />);
  expect(screen.getByRole('checkbox', { checked: false })).toBeTruthy();
});
