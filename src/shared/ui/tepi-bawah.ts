import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useKeyboardHeight } from '@/platform/keyboard';

/** The height of the phone's own bar, for the lower edge of what gives way to the keyboard. An open keyboard covers the bar too. */
export function useTepiBawah(): number {
  const { bottom } = useSafeAreaInsets();
  return useKeyboardHeight() > 0 ? 0 : bottom;
}
