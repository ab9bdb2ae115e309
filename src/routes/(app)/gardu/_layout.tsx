import { Stack } from 'expo-router';

import { freezeCovered } from '@/platform/screen-freeze';
import { useSiapkanLayar } from '@/shared/ui/alamat';
import { opsiHeaderStack } from '@/shared/ui/header/opsi-header-stack';

// Both screens draw their own header, since their tabs are part of it.
export default function GarduLayout() {
  useSiapkanLayar('/gardu/[id]');
  return (
    <Stack screenLayout={freezeCovered} screenOptions={opsiHeaderStack}>
      <Stack.Screen name="index" options={{ title: 'Daftar Gardu', headerShown: false }} />
      <Stack.Screen name="[id]" options={{ title: 'Detail Gardu', headerShown: false }} />
    </Stack>
  );
}
