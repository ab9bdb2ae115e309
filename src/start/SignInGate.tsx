import { useRouter, useSegments } from 'expo-router';
import { useEffect } from 'react';

import { useAuth } from '@/shared/auth/store';

/** Leads a signed-in user into the app and anybody else to the login. It must come after the stack that it redirects. */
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
