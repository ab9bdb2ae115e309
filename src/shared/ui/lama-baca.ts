import { create } from 'zustand';

import { accessibility } from '@/platform/accessibility';

const useDiminta = create(() => ({ ms: 0 }));

accessibility.readingTime().then(
  (ms) => useDiminta.setState({ ms }),
  () => {},
);

/** How long a text stays that disappears by itself: longer than usual for whoever has asked the phone for more time to read. */
export const useLamaBaca = (ms: number): number =>
  Math.max(
    ms,
    useDiminta((diminta) => diminta.ms),
  );
