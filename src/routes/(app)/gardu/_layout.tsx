import { Stack } from 'expo-router';

import { useSiapkanLayar } from '@/shared/ui/alamat';
import { HeaderStack } from '@/shared/ui/header/HeaderStack';
import { opsiHeaderStack } from '@/shared/ui/header/opsi-header-stack';
import { layarStack } from '@/shared/ui/layar-stack';

// The lists and the substation draw their own header, since their tabs are part of it.
export default function GarduLayout() {
  useSiapkanLayar('/gardu/[id]');
  return (
    <Stack
      screenLayout={layarStack}
      // After a reload or a notification no screen came before.
      screenOptions={{ ...opsiHeaderStack, header: (props) => <HeaderStack {...props} kembaliKe="/gardu" /> }}
    >
      <Stack.Screen name="index" options={{ title: 'Daftar Gardu', headerShown: false }} />
      <Stack.Screen name="[id]" options={{ title: 'Detail Gardu', headerShown: false }} />
      <Stack.Screen name="tambah/index" options={{ title: 'Tambah Aset Gardu' }} />
      <Stack.Screen name="tambah/buat" options={{ title: 'Tambah Aset Gardu' }} />
      <Stack.Screen name="tambah/[id]" options={{ title: 'Detail Request Tambah Gardu' }} />
      <Stack.Screen name="update/index" options={{ title: 'Update Aset Gardu' }} />
      <Stack.Screen name="update/pilih" options={{ title: 'Pilih Gardu' }} />
      <Stack.Screen name="update/[id]" options={{ title: 'Detail Request Update Gardu' }} />
    </Stack>
  );
}
