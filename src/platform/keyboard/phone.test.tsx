import { render, screen } from '@testing-library/react-native';
import { createRef } from 'react';
import { Keyboard, TextInput } from 'react-native';

import { useAutoFocus } from './index';

const outside = createRef<TextInput>();
const Field = () => <TextInput testID="field" {...useAutoFocus(true, outside)} />;

test('an input of a modal, which has the focus but no keyboard, gets the focus again until that is there', () => {
  jest.useFakeTimers();
  const isVisible = jest.spyOn(Keyboard, 'isVisible').mockReturnValue(false);
  render(<Field />);
  expect(screen.getByTestId('field').props.autoFocus).toBe(true);
  jest.spyOn(outside.current!, 'isFocused').mockReturnValue(true);
  const focus = jest.spyOn(outside.current!, 'focus');
  focus.mockImplementation(() => isVisible.mockReturnValue(true));

  jest.advanceTimersByTime(499);
  expect(focus).not.toHaveBeenCalled();
  jest.advanceTimersByTime(1000);
  expect(focus).toHaveBeenCalledTimes(1);
});
