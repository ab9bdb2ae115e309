import { render, screen } from '@testing-library/react-native';
import { TextInput } from 'react-native';

import type * as Phone from './index';

const { useInputName } = jest.requireActual<typeof Phone>('./index.ts');

test('an input keeps its name for a screen reader when something has been typed into it', () => {
  function Field() {
    const { props, label } = useInputName('Nomor tiang');
    return (
      <>
        {label}
        <TextInput value="01045" {...props} />
      </>
    );
  }
  render(<Field />);
  expect(screen.getByDisplayValue('01045').props['aria-labelledby']).toBe(
    screen.getByText('Nomor tiang').props.nativeID,
  );
});
