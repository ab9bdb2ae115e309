import { Stack } from 'expo-router';

import { StackFitur } from '@/shared/ui/header/StackFitur';

export default function InspeksiRutinLayout() {
  return (
    <StackFitur kembaliKe="/inspeksi-rutin" siapkan="/inspeksi-rutin/[id]">
      <Stack.Screen name="index" options={{ headerShown: false }} />
      <Stack.Screen name="hasil" options={{ title: 'Tambah Hasil', presentation: 'modal' }} />
      <Stack.Screen name="sesi" options={{ headerShown: false }} />
      <Stack.Screen name="susulan" options={{ headerShown: false }} />
      <Stack.Screen name="penyulang" options={{ headerShown: false }} />
      <Stack.Screen name="[id]" options={{ title: 'Detail Sesi' }} />
    </StackFitur>
  );
}
