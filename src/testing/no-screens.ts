// Stands in for the router's library where the app runs without screens: its real package needs React Native.
import { createContext, useEffect, type EffectCallback } from 'react';

export const NavigationContext = createContext(undefined);

/** Nothing ever covers a screen here, so each has the focus from its first moment on. */
export const useFocusEffect = (effect: EffectCallback) => useEffect(effect, [effect]);
