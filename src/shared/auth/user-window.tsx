import { useMemo, useState, type ReactNode } from 'react';

import { AppWindowContext, useAppWindow, type AppWindow } from '@/platform/app-window';

import { useAuth } from './store';

/**
 * Stands around the screens of a signed-in user. A sign-out takes them away as Android does with its window: at once, and without
 * anybody having left them.
 */
export function UserWindow({ children }: { children: ReactNode }) {
  const appWindow = useAppWindow();
  const [userId] = useState(() => useAuth.getState().user?.id);
  const own = useMemo<AppWindow>(
    () => ({
      get isOpen() {
        return appWindow.isOpen && useAuth.getState().user?.id === userId;
      },
    }),
    [appWindow, userId],
  );
  return <AppWindowContext value={own}>{children}</AppWindowContext>;
}
