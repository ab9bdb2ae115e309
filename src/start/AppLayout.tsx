import { Stack } from 'expo-router';

import { useWarna } from '@/shared/ui/tema';

/** Around every screen of a signed-in user. */
export function AppLayout() {
  const { kanvas } = useWarna();
  return <Stack screenOptions={{ headerShown: false, contentStyle: { backgroundColor: kanvas } }} />;
}
