import { useIsFocused, useRoute } from 'expo-router';
import { useNavigationState } from 'expo-router/react-navigation';
import { useEffect, useState, type ReactElement } from 'react';
import { Freeze } from 'react-freeze';

import { hasOpenSheet } from '../sheet/index.web';
import type { ScreenLayout } from './types';

const SHEET_CHECK_MS = 100;

/** A measurement sets it before the app starts, since the phone's stack leaves the screen right under the shown one live. */
const LEAVES_NEXT_LIVE = 'leavesNextScreenLive' in globalThis;

/** The browser's stack only hides covered screens; frozen, they aren't redrawn either until somebody returns. */
export const freezeCovered: ScreenLayout | undefined = ({ children }) => (
  <FrozenWhenCovered>{children}</FrozenWhenCovered>
);

function FrozenWhenCovered({ children }: { children: ReactElement }) {
  const focused = useIsFocused();
  const { key } = useRoute();
  const isNext = useNavigationState(({ index, routes }) => routes[index - 1]?.key === key);
  const live = focused || (LEAVES_NEXT_LIVE && isNext);
  const [toldScreen, setToldScreen] = useState(false);

  // One more drawing first, in which the screen learns that it's covered and can stop what it does.
  useEffect(() => {
    let timer = setTimeout(function tell() {
      // A menu may still be sliding out. Frozen, it would never close, and the whole app would stay locked behind it.
      if (!live && hasOpenSheet()) timer = setTimeout(tell, SHEET_CHECK_MS);
      else setToldScreen(!live);
    }, 0);
    return () => clearTimeout(timer);
  }, [live]);

  return <Freeze freeze={!live && toldScreen}>{children}</Freeze>;
}
