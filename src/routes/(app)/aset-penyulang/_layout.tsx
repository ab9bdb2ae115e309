import { Stack } from 'expo-router';

import { useSiapkanLayar } from '@/shared/ui/alamat';
import { HeaderStack } from '@/shared/ui/header/HeaderStack';
import { opsiHeaderStack } from '@/shared/ui/header/opsi-header-stack';
import { layarStack } from '@/shared/ui/layar-stack';
import { useWarna } from '@/shared/ui/tema';

export default function AsetPenyulangLayout() {
  const { kanvas } = useWarna();
  useSiapkanLayar('/aset-penyulang/detail');
  return (
    <Stack
      screenLayout={layarStack}
      screenOptions={{
        ...opsiHeaderStack,
        // After a reload no screen came before, and the arrow leads to the list.
        header: (props) => <HeaderStack {...props} kembaliKe="/aset-penyulang" />,
        contentStyle: { backgroundColor: kanvas },
      }}
    >
      <Stack.Screen name="index" options={{ title: 'Aset Penyulang', headerShown: false }} />
      <Stack.Screen name="detail" options={{ title: 'Detail Penyulang' }} />
    </Stack>
  );
}
