import { useFocusEffect, useNavigation } from 'expo-router';
import { useCallback, useRef } from 'react';

import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

/**
 * Gives the function that does something once this screen is in front: at once, or when whatever was opened over it is
 * closed. A notice may open another screen while a form is saved, and the form's way out would then close that one.
 */
export function useSaatDiDepan(): (kerja: () => void) => void {
  const navigation = useNavigation();
  const tertunda = useRef<() => void>(undefined);
  useFocusEffect(
    useCallback(() => {
      const kerja = tertunda.current;
      tertunda.current = undefined;
      kerja?.();
    }, []),
  );
  return useFungsiStabil((kerja: () => void) => {
    if (navigation.isFocused()) kerja();
    else tertunda.current = kerja;
  });
}
