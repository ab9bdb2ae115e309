import { QueryClientProvider } from '@tanstack/react-query';
import { render } from '@testing-library/react-native';
import { Stack } from 'expo-router';
import type * as RouterTesting from 'expo-router/testing-library';
import type { PropsWithChildren, ReactElement } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';

import { UserWindow } from '@/shared/auth/user-window';
import { DialogHost } from '@/shared/ui/dialog/DialogHost';
import { opsiHeaderStack } from '@/shared/ui/header/opsi-header-stack';

import { testQueryClient } from './query-client';

export const TEST_SCREEN = {
  frame: { x: 0, y: 0, width: 412, height: 915 },
  insets: { top: 24, right: 0, bottom: 34, left: 0 },
};

/** What the app puts around every screen. Also serves as the `wrapper` of `renderHook`. */
export function Providers({ children }: PropsWithChildren) {
  return (
    <SafeAreaProvider initialMetrics={TEST_SCREEN}>
      <QueryClientProvider client={testQueryClient}>
        {children}
        <DialogHost />
      </QueryClientProvider>
    </SafeAreaProvider>
  );
}

/** Draws a piece that needs no router. */
export const renderPiece = (piece: ReactElement) => render(piece, { wrapper: Providers });

const SignedInLayout = () => (
  <UserWindow>
    <Stack screenOptions={opsiHeaderStack} />
  </UserWindow>
);

interface Place {
  /** The screen's own address, with its query: "/temuan/t1?tab=foto". */
  url?: string;
  /** Other routes that it may go to, by their file names: `{ 'temuan/[id]': () => null }`. */
  routes?: Record<string, () => ReactElement | null>;
}

/**
 * Draws a screen in a stack with the app's headers, and returns also `getPathname`. The router's test tools stop the clock,
 * so let time pass with `advance`.
 */
export function renderScreen(screen: ReactElement, { url = '/', routes = {} }: Place = {}) {
  // Loaded only here, because loading it replaces the animation library with a mock.
  const { renderRouter } = jest.requireActual<typeof RouterTesting>('expo-router/testing-library');
  const file = url.split('?')[0]!.slice(1) || 'index';
  return renderRouter(
    { _layout: SignedInLayout, ...routes, [file]: () => screen },
    { initialUrl: url, wrapper: Providers },
  );
}
