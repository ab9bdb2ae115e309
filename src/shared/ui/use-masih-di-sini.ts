import { NavigationContext } from 'expo-router/react-navigation';
import { use } from 'react';

import { useTerpasang } from '@/shared/util/use-terpasang';

/** Answers whether the user still looks at this screen. An answer that comes later must not close another one. */
export function useMasihDiSini(): () => boolean {
  const navigation = use(NavigationContext);
  const terpasang = useTerpasang();
  return () => terpasang.current && (navigation?.isFocused() ?? true);
}
