import { Stack } from 'expo-router';
import { useEffect } from 'react';

import { freezeCovered } from '@/platform/screen-freeze';
import { HeaderStack } from '@/shared/ui/header/HeaderStack';
import { opsiHeaderStack } from '@/shared/ui/header/opsi-header-stack';
import { useWarna } from '@/shared/ui/tema';

export default function AsetJtmLayout() {
  const { kanvas } = useWarna();
  // In a browser, a screen whose script is fetched only after the tap shows 300 ms later. Every screen here leads to this one.
  useEffect(() => void import('./detail').catch(() => {}), []);
  return (
    <Stack
      screenLayout={freezeCovered}
      screenOptions={{
        ...opsiHeaderStack,
        // After a reload no screen came before, and the arrow leads to the list.
        header: (props) => <HeaderStack {...props} kembaliKe="/aset-jtm" />,
        contentStyle: { backgroundColor: kanvas },
      }}
    >
      <Stack.Screen name="index" options={{ title: 'Aset JTM', headerShown: false }} />
      <Stack.Screen name="detail" options={{ title: 'Detail Segmen' }} />
      <Stack.Screen name="editor" options={{ title: 'Line JTM' }} />
    </Stack>
  );
}
