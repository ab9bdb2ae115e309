import * as Haptic from 'expo-haptics';

import type { Haptics } from './types';

/** Ignores a failure, such as a phone without a motor or with vibration switched off. */
function start(vibration: Promise<void>): void {
  vibration.catch(() => {});
}

/** The library serves the browser too. */
export const haptics: Haptics = {
  light: () => start(Haptic.impactAsync(Haptic.ImpactFeedbackStyle.Light)),
  medium: () => start(Haptic.impactAsync(Haptic.ImpactFeedbackStyle.Medium)),
  success: () => start(Haptic.notificationAsync(Haptic.NotificationFeedbackType.Success)),
  error: () => start(Haptic.notificationAsync(Haptic.NotificationFeedbackType.Error)),
};
