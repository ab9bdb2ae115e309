import { useIsFocused } from 'expo-router';
import { useEffect, useState, type ReactElement } from 'react';
import { Freeze } from 'react-freeze';

import { hasOpenSheet } from '../sheet/index.web';
import type { ScreenLayout } from './types';

const SHEET_CHECK_MS = 100;

/** The browser's stack only hides covered screens; frozen, they aren't redrawn either until somebody returns. */
export const freezeCovered: ScreenLayout | undefined = ({ children }) => (
  <FrozenWhenCovered>{children}</FrozenWhenCovered>
);

function FrozenWhenCovered({ children }: { children: ReactElement }) {
  const focused = useIsFocused();
  const [toldScreen, setToldScreen] = useState(false);

  // One more drawing first, in which the screen learns that it's covered and can stop what it does.
  useEffect(() => {
    let timer = setTimeout(function tell() {
      // A menu may still be sliding out. Frozen, it would never close, and the whole app would stay locked behind it.
      if (!focused && hasOpenSheet()) timer = setTimeout(tell, SHEET_CHECK_MS);
      else setToldScreen(!focused);
    }, 0);
    return () => clearTimeout(timer);
  }, [focused]);

  return <Freeze freeze={!focused && toldScreen}>{children}</Freeze>;
}
