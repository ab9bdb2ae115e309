import { Stack } from 'expo-router';

import { useSiapkanLayar } from '@/shared/ui/alamat';
import { HeaderStack } from '@/shared/ui/header/HeaderStack';
import { opsiHeaderStack } from '@/shared/ui/header/opsi-header-stack';
import { layarStack } from '@/shared/ui/layar-stack';
import { useWarna } from '@/shared/ui/tema';

export default function InspeksiRutinLayout() {
  const { kanvas } = useWarna();
  useSiapkanLayar('/inspeksi-rutin/hasil');
  return (
    <Stack
      screenLayout={layarStack}
      screenOptions={{
        ...opsiHeaderStack,
        // After a reload no screen came before, and the arrow leads to the patrol home.
        header: (props) => <HeaderStack {...props} kembaliKe="/inspeksi-rutin" />,
        contentStyle: { backgroundColor: kanvas },
      }}
    >
      <Stack.Screen name="index" options={{ headerShown: false }} />
      <Stack.Screen name="hasil" options={{ title: 'Tambah Hasil', presentation: 'modal' }} />
      <Stack.Screen name="sesi" options={{ headerShown: false }} />
      <Stack.Screen name="susulan" options={{ headerShown: false }} />
      <Stack.Screen name="penyulang" options={{ headerShown: false }} />
      <Stack.Screen name="[id]" options={{ title: 'Detail Sesi' }} />
    </Stack>
  );
}
