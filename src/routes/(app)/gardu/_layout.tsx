import { Stack } from 'expo-router';

import { StackFitur } from '@/shared/ui/header/StackFitur';

// The lists and the substation draw their own header, since their tabs are part of it.
export default function GarduLayout() {
  return (
    <StackFitur kembaliKe="/gardu" siapkan="/gardu/[id]">
      <Stack.Screen name="index" options={{ title: 'Daftar Gardu', headerShown: false }} />
      <Stack.Screen name="[id]" options={{ title: 'Detail Gardu', headerShown: false }} />
      <Stack.Screen name="tambah/index" options={{ title: 'Tambah Aset Gardu' }} />
      <Stack.Screen name="tambah/buat" options={{ title: 'Tambah Aset Gardu' }} />
      <Stack.Screen name="tambah/[id]" options={{ title: 'Detail Request Tambah Gardu' }} />
      <Stack.Screen name="update/index" options={{ title: 'Update Aset Gardu' }} />
      <Stack.Screen name="update/pilih" options={{ title: 'Pilih Gardu' }} />
      <Stack.Screen name="update/[id]" options={{ title: 'Detail Request Update Gardu' }} />
    </StackFitur>
  );
}
