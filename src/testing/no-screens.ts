// Stands in for the libraries of the router and of the icons where the app runs without screens: they need React Native.
import { createContext, useEffect, type EffectCallback } from 'react';

export const NavigationContext = createContext(undefined);
export const NavigationRouteContext = createContext(undefined);

/** Nothing ever covers a screen here, so each has the focus from its first moment on. */
export const useFocusEffect = (effect: EffectCallback) => useEffect(effect, [effect]);
