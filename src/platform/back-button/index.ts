import { BackHandler, ToastAndroid } from 'react-native';

import type { BackButton } from './types';

export const backButton: BackButton = {
  listen(listener) {
    const subscription = BackHandler.addEventListener('hardwareBackPress', listener);
    return () => subscription.remove();
  },
  toast: (text) => ToastAndroid.show(text, ToastAndroid.SHORT),
};
