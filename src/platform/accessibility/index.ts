import { AccessibilityInfo } from 'react-native';

import type { Accessibility } from './types';

export const accessibility: Accessibility = {
  followReducedMotion(listener) {
    AccessibilityInfo.isReduceMotionEnabled().then(listener, () => {});
    AccessibilityInfo.addEventListener('reduceMotionChanged', listener);
  },
  // A browser doesn't know the question.
  readingTime: async () => Number((await AccessibilityInfo.getRecommendedTimeoutMillis?.(0)) ?? 0),
};
