import { screen } from '@testing-library/react-native';
import { router, Stack, useIsFocused, type Href } from 'expo-router';
import { renderRouter } from 'expo-router/testing-library';
import { act } from 'react';
import { Text } from 'react-native';
import { create } from 'zustand';

import { freezeCovered } from './index.web';

test('a covered screen learns that it is covered, then rests until somebody returns', () => {
  const useTicks = create(() => 0);
  const drawn: string[] = [];
  function Home() {
    const text = `${useTicks()} ${useIsFocused() ? 'open' : 'covered'}`;
    drawn.push(text);
    return <Text>{text}</Text>;
  }
  const tick = () => act(() => useTicks.setState((ticks) => ticks + 1));
  renderRouter({ _layout: () => <Stack screenLayout={freezeCovered} />, index: Home, detail: () => null });

  tick();
  act(() => router.push('/detail' as Href));
  act(() => jest.runOnlyPendingTimers());
  tick();
  tick();
  expect(drawn.at(-1)).toBe('1 covered');

  act(() => router.back());
  expect(screen.getByText('3 open')).toBeOnTheScreen();
});
