import { useMemo } from 'react';

import { useAuth } from '@/shared/auth/store';
import { buatUlpScope, type UlpScope } from '@/shared/wilayah/scope';

/** The signed-in user's scope. It keeps its identity while role and units stay, so lists aren't filtered again. */
export function useUlpScope(): UlpScope {
  const { role, ulp, up3, subUlp } = useAuth((auth) => auth.user) ?? {};
  return useMemo(() => buatUlpScope({ role, ulp, up3, subUlp }), [role, ulp, up3, subUlp]);
}
