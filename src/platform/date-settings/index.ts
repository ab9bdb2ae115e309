import { Linking } from 'react-native';

import type { OpenDateSettings } from './types';

export const openDateSettings: OpenDateSettings = () => Linking.sendIntent('android.settings.DATE_SETTINGS');
