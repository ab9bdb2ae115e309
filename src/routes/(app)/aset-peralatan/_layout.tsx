import { Stack } from 'expo-router';

import { StackFitur } from '@/shared/ui/header/StackFitur';

export default function AsetPeralatanLayout() {
  return (
    <StackFitur kembaliKe="/aset-peralatan" siapkan="/aset-peralatan/[id]">
      <Stack.Screen name="index" options={{ title: 'Peralatan Jaringan', headerShown: false }} />
      <Stack.Screen name="[id]" options={{ title: 'Detail Peralatan' }} />
    </StackFitur>
  );
}
