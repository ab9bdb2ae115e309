import { Stack } from 'expo-router';

import { tierDari } from '@/features/inspeksi-rutin/aturan/ukur';
import { useSiapkanLayar } from '@/shared/ui/alamat';
import { HeaderStack } from '@/shared/ui/header/HeaderStack';
import { opsiHeaderStack } from '@/shared/ui/header/opsi-header-stack';
import { layarStack } from '@/shared/ui/layar-stack';
import { useWarna } from '@/shared/ui/tema';
import { objekAtauKosong } from '@/shared/util/nilai';

import { alamatDaftarInspeksi } from '../alamat';

const tierRute = (params: object | undefined) => tierDari(objekAtauKosong(params).tier);

/** The list of inspections, their form and their detail. */
export function StackInspeksiGardu() {
  const { kanvas } = useWarna();
  useSiapkanLayar('/inspeksi-gardu-laporan/[id]');
  return (
    <Stack
      screenLayout={layarStack}
      screenOptions={{
        ...opsiHeaderStack,
        // After a reload or a notification no screen came before, and the arrow leads to the list of that tier.
        header: (props) => <HeaderStack {...props} kembaliKe={alamatDaftarInspeksi(tierRute(props.route.params))} />,
        contentStyle: { backgroundColor: kanvas },
      }}
    >
      <Stack.Screen name="index" options={{ headerShown: false }} />
      <Stack.Screen name="[id]" options={{ title: 'Inspeksi Gardu' }} />
      <Stack.Screen name="catat" options={{ title: 'Catat Inspeksi Gardu', presentation: 'modal' }} />
    </Stack>
  );
}
