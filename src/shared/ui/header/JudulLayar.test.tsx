import { screen } from '@testing-library/react-native';
import { Stack } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { act, type ComponentProps } from 'react';
import { Text } from 'react-native';
import { create } from 'zustand';

import { JudulLayar } from './JudulLayar';

test('a form that is drawn again leaves the stack around it as it is, until its title changes', () => {
  const useIsian = create(() => ({ judul: 'Catat', huruf: 0 }));
  const judulStack: unknown[] = [];
  function Form() {
    const { judul, huruf } = useIsian();
    return (
      <>
        <JudulLayar judul={judul} />
        <Text>{`${huruf} huruf`}</Text>
      </>
    );
  }
  const catat: ComponentProps<typeof Stack>['screenLayout'] = ({ children, options }) => {
    judulStack.push(options.title);
    return children;
  };
  renderRouter({ _layout: () => <Stack screenLayout={catat} />, index: Form });
  judulStack.length = 0;

  act(() => useIsian.setState({ huruf: 1 }));
  expect(screen.getByText('1 huruf')).toBeOnTheScreen();
  expect(judulStack).toEqual([]);

  act(() => useIsian.setState({ judul: 'Koreksi' }));
  expect(judulStack).toContain('Koreksi');
});
