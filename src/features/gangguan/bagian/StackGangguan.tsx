import { Stack } from 'expo-router';

import { useSiapkanLayar } from '@/shared/ui/alamat';
import { HeaderStack } from '@/shared/ui/header/HeaderStack';
import { opsiHeaderStack } from '@/shared/ui/header/opsi-header-stack';
import { layarStack } from '@/shared/ui/layar-stack';
import { useWarna } from '@/shared/ui/tema';

/** The list of outages, their form and their detail. */
export function StackGangguan() {
  const { kanvas } = useWarna();
  useSiapkanLayar('/gangguan/[id]');
  return (
    <Stack
      screenLayout={layarStack}
      screenOptions={{
        ...opsiHeaderStack,
        // After a reload or a notification no screen came before.
        header: (props) => <HeaderStack {...props} kembaliKe="/gangguan" />,
        contentStyle: { backgroundColor: kanvas },
      }}
    >
      <Stack.Screen name="index" options={{ headerShown: false }} />
      <Stack.Screen name="[id]" options={{ title: 'Detail Gangguan' }} />
      <Stack.Screen name="create" options={{ title: 'Catat Gangguan', presentation: 'modal' }} />
    </Stack>
  );
}
