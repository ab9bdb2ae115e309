import { Stack } from 'expo-router';

import { freezeCovered } from '@/platform/screen-freeze';
import { opsiHeaderStack } from '@/shared/ui/header/opsi-header-stack';
import { useWarna } from '@/shared/ui/tema';

/** The stack of a report module's route folder: its list, its form and its detail. */
export function StackLaporan({ judulBaru }: { judulBaru: string }) {
  const { kanvas } = useWarna();
  return (
    <Stack
      screenLayout={freezeCovered}
      screenOptions={{ ...opsiHeaderStack, contentStyle: { backgroundColor: kanvas } }}
    >
      <Stack.Screen name="index" options={{ headerShown: false }} />
      <Stack.Screen name="create" options={{ title: judulBaru, presentation: 'modal' }} />
      <Stack.Screen name="[id]" options={{ title: 'Detail Laporan' }} />
    </Stack>
  );
}
