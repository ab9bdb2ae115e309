import type { NativeStackNavigationOptions } from 'expo-router';

import { HeaderStack } from './HeaderStack';

/** The screen options of the signed-in app's stack and of each feature's. */
export const opsiHeaderStack: NativeStackNavigationOptions = {
  headerTransparent: true,
  headerShadowVisible: false,
  header: (props) => <HeaderStack {...props} />,
  animation: 'slide_from_right',
  gestureEnabled: true,
  fullScreenGestureEnabled: true,
  freezeOnBlur: true,
};
