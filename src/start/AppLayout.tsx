import { Stack } from 'expo-router';

import { useAuth } from '@/shared/auth/store';
import { useWarna } from '@/shared/ui/tema';

/** Around every screen of a signed-in user. For nobody else it draws anything, also not while they are led to the login. */
export function AppLayout() {
  const { kanvas } = useWarna();
  const signedIn = useAuth((state) => state.user !== null);
  if (!signedIn) return null;
  return <Stack screenOptions={{ headerShown: false, contentStyle: { backgroundColor: kanvas } }} />;
}
