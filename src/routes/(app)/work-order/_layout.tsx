import { Stack } from 'expo-router';

import { useSiapkanLayar } from '@/shared/ui/alamat';
import { HeaderStack } from '@/shared/ui/header/HeaderStack';
import { opsiHeaderStack } from '@/shared/ui/header/opsi-header-stack';
import { layarStack } from '@/shared/ui/layar-stack';
import { useWarna } from '@/shared/ui/tema';

// All but the detail draw their own header, under which their lists scroll.
export default function WorkOrderLayout() {
  const { kanvas } = useWarna();
  useSiapkanLayar('/work-order/[id]');
  return (
    <Stack
      screenLayout={layarStack}
      screenOptions={{
        ...opsiHeaderStack,
        header: (props) => <HeaderStack {...props} kembaliKe="/work-order" />,
        contentStyle: { backgroundColor: kanvas },
      }}
    >
      <Stack.Screen name="index" options={{ title: 'Work Order', headerShown: false }} />
      <Stack.Screen name="buat" options={{ title: 'Buat Work Order', headerShown: false }} />
      <Stack.Screen name="usulan" options={{ title: 'Usulan WO', headerShown: false }} />
      <Stack.Screen name="[id]" options={{ title: 'Work Order' }} />
    </Stack>
  );
}
