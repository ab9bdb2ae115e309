import { useRouter, useSegments } from 'expo-router';
import { useEffect } from 'react';

import { useAuth } from '@/shared/auth/store';

/** Keeps everybody on their side of the login screen. Stands behind the stack: there is nothing to redirect before it. */
export function SignInGate() {
  const signedIn = useAuth((state) => state.user !== null);
  const atSignIn = useSegments()[0] === '(auth)';
  const router = useRouter();
  useEffect(() => {
    if (signedIn && atSignIn) router.replace('/(app)');
    if (!signedIn && !atSignIn) router.replace('/(auth)/login');
  }, [signedIn, atSignIn, router]);
  return null;
}
