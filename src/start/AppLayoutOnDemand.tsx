import { lazy, Suspense, useEffect } from 'react';

import { siapkanBeranda } from '@/features/beranda/siapkan';
import { useAuth } from '@/shared/auth/store';
import { AppLoadingScreen } from '@/shared/ui/AppLoadingScreen';

const AppLayout = lazy(() => import('./AppLayout').then((layout) => ({ default: layout.AppLayout })));

/**
 * Loads the signed-in layout with its gates and overlays only once somebody is signed in. A browser opens this route before
 * it is led to the login, which would otherwise wait for all of that.
 */
export function AppLayoutOnDemand() {
  const role = useAuth((state) => state.user?.role);
  useEffect(() => {
    if (role) siapkanBeranda(role);
  }, [role]);
  return <Suspense fallback={<AppLoadingScreen />}>{role && <AppLayout />}</Suspense>;
}
