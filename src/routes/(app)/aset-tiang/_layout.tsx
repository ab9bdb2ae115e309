import { Stack } from 'expo-router';

import { StackFitur } from '@/shared/ui/header/StackFitur';

export default function AsetTiangLayout() {
  return (
    <StackFitur kembaliKe="/aset-tiang" siapkan="/aset-tiang/detail">
      <Stack.Screen name="index" options={{ title: 'Aset Tiang', headerShown: false }} />
      <Stack.Screen name="detail" options={{ title: 'Detail Tiang' }} />
      <Stack.Screen name="ubah" options={{ title: 'Tiang' }} />
    </StackFitur>
  );
}
