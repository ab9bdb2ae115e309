import { Stack } from 'expo-router';

import { StackFitur } from '@/shared/ui/header/StackFitur';

export default function AsetJtmLayout() {
  return (
    <StackFitur kembaliKe="/aset-jtm" siapkan="/aset-jtm/detail">
      <Stack.Screen name="index" options={{ title: 'Aset JTM', headerShown: false }} />
      <Stack.Screen name="detail" options={{ title: 'Detail Segmen' }} />
      <Stack.Screen name="editor" options={{ title: 'Line JTM' }} />
    </StackFitur>
  );
}
