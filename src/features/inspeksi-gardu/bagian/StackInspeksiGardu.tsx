import { Stack } from 'expo-router';

import { tierDari } from '@/features/inspeksi-rutin/aturan/ukur';
import { StackFitur } from '@/shared/ui/header/StackFitur';
import { objekAtauKosong } from '@/shared/util/nilai';

import { alamatDaftarInspeksi } from '../alamat';

/** The list of the inspections of that tier. */
const daftarTier = (params: object | undefined) => alamatDaftarInspeksi(tierDari(objekAtauKosong(params).tier));

/** The list of inspections, their form and their detail. */
export function StackInspeksiGardu() {
  return (
    <StackFitur kembaliKe={daftarTier} siapkan="/inspeksi-gardu-laporan/[id]">
      <Stack.Screen name="index" options={{ headerShown: false }} />
      <Stack.Screen name="[id]" options={{ title: 'Inspeksi Gardu' }} />
      <Stack.Screen name="catat" options={{ title: 'Catat Inspeksi Gardu', presentation: 'modal' }} />
    </StackFitur>
  );
}
