// Stands in for the router's library where the app runs without screens: its real package needs React Native.
import { createContext } from 'react';

export const NavigationContext = createContext(undefined);
