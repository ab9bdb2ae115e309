import { StatusBar as SystemBar } from 'expo-status-bar';

import type { StatusBar as Contract } from './types';

export const StatusBar: Contract = ({ icons }) => <SystemBar style={icons} />;
