import { NavigationBar } from 'expo-navigation-bar';
import { StatusBar as SystemBar } from 'expo-status-bar';

import type { StatusBar as Contract } from './types';

export const StatusBar: Contract = ({ icons, buttons = icons }) => (
  <>
    <SystemBar style={icons} />
    {/* Android gives the strip behind its buttons the shade that suits them. */}
    <NavigationBar style={buttons} />
  </>
);
