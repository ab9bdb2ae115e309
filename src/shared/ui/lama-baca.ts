import { AccessibilityInfo } from 'react-native';
import { create } from 'zustand';

const useDiminta = create(() => ({ ms: 0 }));

// It answers 0 for whoever has no wish. A browser doesn't know the question.
AccessibilityInfo.getRecommendedTimeoutMillis?.(0).then(
  (ms) => useDiminta.setState({ ms: Number(ms) }),
  () => {},
);

/** How long a text stays that disappears by itself: longer than usual for whoever has asked the phone for more time to read. */
export const useLamaBaca = (ms: number): number =>
  Math.max(
    ms,
    useDiminta((diminta) => diminta.ms),
  );
