import { router, useFocusEffect, type Href } from 'expo-router';
import { useCallback, useRef } from 'react';

import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

/** Opens a screen above this one. A second tap opens nothing more, until this screen is in front again. */
export function useBukaSekali(): (alamat: Href) => void {
  const terbuka = useRef(false);
  useFocusEffect(
    useCallback(() => {
      terbuka.current = false;
    }, []),
  );
  return useFungsiStabil((alamat: Href) => {
    if (terbuka.current) return;
    terbuka.current = true;
    router.push(alamat);
  });
}
