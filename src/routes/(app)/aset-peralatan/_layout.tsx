import { Stack } from 'expo-router';

import { useSiapkanLayar } from '@/shared/ui/alamat';
import { HeaderStack } from '@/shared/ui/header/HeaderStack';
import { opsiHeaderStack } from '@/shared/ui/header/opsi-header-stack';
import { layarStack } from '@/shared/ui/layar-stack';
import { useWarna } from '@/shared/ui/tema';

export default function AsetPeralatanLayout() {
  const { kanvas } = useWarna();
  useSiapkanLayar('/aset-peralatan/[id]');
  return (
    <Stack
      screenLayout={layarStack}
      screenOptions={{
        ...opsiHeaderStack,
        // After a reload no screen came before, and the arrow leads to the list.
        header: (props) => <HeaderStack {...props} kembaliKe="/aset-peralatan" />,
        contentStyle: { backgroundColor: kanvas },
      }}
    >
      <Stack.Screen name="index" options={{ title: 'Peralatan Jaringan', headerShown: false }} />
      <Stack.Screen name="[id]" options={{ title: 'Detail Peralatan' }} />
    </Stack>
  );
}
