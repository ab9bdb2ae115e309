import { Appearance as System } from 'react-native';

import type { Appearance } from './types';

export const appearance: Appearance = {
  scheme() {
    const scheme = System.getColorScheme();
    return scheme === 'dark' || scheme === 'light' ? scheme : null;
  },
  subscribe(listener) {
    const subscription = System.addChangeListener(listener);
    return () => subscription.remove();
  },
  setOverride: (scheme) => System.setColorScheme(scheme),
};
