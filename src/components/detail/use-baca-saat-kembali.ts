import { useFocusEffect } from 'expo-router';
import { useCallback, useRef } from 'react';

/**
 * Reads a record again whenever its user comes back from a screen that was opened over this one. What he has done there to a
 * linked record, such as a work order or a report, may have moved this one too.
 */
export function useBacaSaatKembali(refresh: () => Promise<void>): void {
  const pernah = useRef(false);
  useFocusEffect(
    useCallback(() => {
      if (pernah.current) void refresh();
      pernah.current = true;
    }, [refresh]),
  );
}
