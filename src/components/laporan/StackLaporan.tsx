import { Stack } from 'expo-router';

import { ruteModul, type LaporanModul } from '@/shared/laporan/modul';
import { useSiapkanLayar } from '@/shared/ui/alamat';
import { HeaderStack } from '@/shared/ui/header/HeaderStack';
import { opsiHeaderStack } from '@/shared/ui/header/opsi-header-stack';
import { layarStack } from '@/shared/ui/layar-stack';
import { useWarna } from '@/shared/ui/tema';

import { alamatDaftar } from './alamat';

interface StackLaporanProps {
  modul: LaporanModul;
  judulBaru: string;
  judulDetail?: string;
}

/** The stack of a report module's route folder: its list, its form and its detail. */
export function StackLaporan({ modul, judulBaru, judulDetail = 'Detail Laporan' }: StackLaporanProps) {
  const { kanvas } = useWarna();
  useSiapkanLayar(`/${ruteModul(modul)}/[id]`);
  return (
    <Stack
      screenLayout={layarStack}
      screenOptions={{
        ...opsiHeaderStack,
        // After a reload or a notification no screen came before, and the arrow leads to the list.
        header: (props) => <HeaderStack {...props} kembaliKe={alamatDaftar(modul)} />,
        contentStyle: { backgroundColor: kanvas },
      }}
    >
      <Stack.Screen name="index" options={{ headerShown: false }} />
      <Stack.Screen name="create" options={{ title: judulBaru, presentation: 'modal' }} />
      <Stack.Screen name="[id]" options={{ title: judulDetail }} />
    </Stack>
  );
}
