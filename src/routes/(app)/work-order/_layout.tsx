import { Stack } from 'expo-router';

import { StackFitur } from '@/shared/ui/header/StackFitur';

// All but the detail draw their own header, under which their lists scroll.
export default function WorkOrderLayout() {
  return (
    <StackFitur kembaliKe="/work-order" siapkan="/work-order/[id]">
      <Stack.Screen name="index" options={{ title: 'Work Order', headerShown: false }} />
      <Stack.Screen name="buat" options={{ title: 'Buat Work Order', headerShown: false }} />
      <Stack.Screen name="usulan" options={{ title: 'Usulan WO', headerShown: false }} />
      <Stack.Screen name="[id]" options={{ title: 'Work Order' }} />
    </StackFitur>
  );
}
