import { Stack } from 'expo-router';

import { StackFitur } from '@/shared/ui/header/StackFitur';

export default function GangguanLayout() {
  return (
    <StackFitur kembaliKe="/gangguan" siapkan="/gangguan/[id]">
      <Stack.Screen name="index" options={{ headerShown: false }} />
      <Stack.Screen name="[id]" options={{ title: 'Detail Gangguan' }} />
      <Stack.Screen name="create" options={{ title: 'Catat Gangguan', presentation: 'modal' }} />
    </StackFitur>
  );
}
