import { fireEvent, render, screen } from '@testing-library/react-native';

import { ShadowedSwitch } from './ShadowedSwitch';

test('a press asks for the other state, and only the owner changes it', () => {
  const onValueChange = jest.fn();
  render(<ShadowedSwitch value accessibilityLabel="Mode fokus" onValueChange={onValueChange} />);
  fireEvent.press(screen.getByRole('switch', { name: 'Mode fokus', checked: true }));
  expect(onValueChange.mock.calls).toEqual([[false]]);
  expect(screen.getByRole('switch')).toBeChecked();
});

test('a disabled one ignores presses', () => {
  const onValueChange = jest.fn();
  render(<ShadowedSwitch disabled onValueChange={onValueChange} />);
  fireEvent.press(screen.getByRole('switch', { checked: false, disabled: true }));
  expect(onValueChange).not.toHaveBeenCalled();
});
