import { useIsFocused } from 'expo-router';
import { useEffect, useState, type ReactElement } from 'react';
import { Freeze } from 'react-freeze';

import type { ScreenLayout } from './types';

/** The browser's stack only hides covered screens; frozen, they aren't redrawn either until somebody returns. */
export const freezeCovered: ScreenLayout | undefined = ({ children }) => (
  <FrozenWhenCovered>{children}</FrozenWhenCovered>
);

function FrozenWhenCovered({ children }: { children: ReactElement }) {
  const focused = useIsFocused();
  const [toldScreen, setToldScreen] = useState(false);

  // One more drawing first, in which the screen learns that it's covered and can stop what it does.
  useEffect(() => {
    const timer = setTimeout(() => setToldScreen(!focused), 0);
    return () => clearTimeout(timer);
  }, [focused]);

  return <Freeze freeze={!focused && toldScreen}>{children}</Freeze>;
}
