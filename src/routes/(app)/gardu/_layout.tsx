import { Stack } from 'expo-router';

import { useSiapkanLayar } from '@/shared/ui/alamat';
import { opsiHeaderStack } from '@/shared/ui/header/opsi-header-stack';
import { layarStack } from '@/shared/ui/layar-stack';

// Both screens draw their own header, since their tabs are part of it.
export default function GarduLayout() {
  useSiapkanLayar('/gardu/[id]');
  return (
    <Stack screenLayout={layarStack} screenOptions={opsiHeaderStack}>
      <Stack.Screen name="index" options={{ title: 'Daftar Gardu', headerShown: false }} />
      <Stack.Screen name="[id]" options={{ title: 'Detail Gardu', headerShown: false }} />
    </Stack>
  );
}
