import { lazy, Suspense } from 'react';

import { useAuth } from '@/shared/auth/store';
import { AppLoadingScreen } from '@/shared/ui/AppLoadingScreen';

const AppLayout = lazy(() => import('./AppLayout').then((layout) => ({ default: layout.AppLayout })));

/**
 * Loads the signed-in layout with its gates and overlays only once somebody is signed in. A browser opens this route before
 * it is led to the login, which would otherwise wait for all of that.
 */
export function AppLayoutOnDemand() {
  const signedIn = useAuth((state) => state.user !== null);
  return <Suspense fallback={<AppLoadingScreen />}>{signedIn && <AppLayout />}</Suspense>;
}
