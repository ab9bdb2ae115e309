import { Stack } from 'expo-router';

import { StackFitur } from '@/shared/ui/header/StackFitur';

export default function AsetPenyulangLayout() {
  return (
    <StackFitur kembaliKe="/aset-penyulang" siapkan="/aset-penyulang/detail">
      <Stack.Screen name="index" options={{ title: 'Aset Penyulang', headerShown: false }} />
      <Stack.Screen name="detail" options={{ title: 'Detail Penyulang' }} />
    </StackFitur>
  );
}
