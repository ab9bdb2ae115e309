import { createContext, use, useEffect, useState } from 'react';

/** The window that shows the screens. Whoever asks looks at `isOpen` when a screen goes. */
export interface AppWindow {
  isOpen: boolean;
}

/**
 * Android can take the window away while the app goes on running: when the user swipes it off the list of open apps, or
 * changes the size of the phone's letters. All screens then go at once, without anybody having left them.
 */
export const AppWindowContext = createContext<AppWindow>({ isOpen: true });
export const useAppWindow = (): AppWindow => use(AppWindowContext);

/** An old window goes soon, also on a busy phone. Should Android ever forget to say so, the new one must not stay empty. */
const PATIENCE_MS = 10_000;

let lastOneGone = Promise.resolve();

/**
 * For the screen that all others stand in, which React tells first when they go. Null until the window before is gone: Android
 * may open the new one earlier, and the old one would then stop what the new one has just started.
 */
export function useNewAppWindow(): AppWindow | null {
  const [appWindow, setAppWindow] = useState<AppWindow | null>(null);
  useEffect(() => {
    const own = { isOpen: true };
    const open = () => setAppWindow(own);
    const patience = setTimeout(open, PATIENCE_MS);
    void lastOneGone.then(() => {
      clearTimeout(patience);
      open();
    });
    let tellGone = () => {};
    lastOneGone = new Promise((resolve) => (tellGone = resolve));
    return () => {
      clearTimeout(patience);
      own.isOpen = false;
      tellGone();
    };
  }, []);
  return appWindow;
}
