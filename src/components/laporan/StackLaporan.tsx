import { Stack } from 'expo-router';

import { ruteModul, type LaporanModul } from '@/shared/schemas/modul';
import { StackFitur } from '@/shared/ui/header/StackFitur';

import { alamatDaftar } from './alamat';

interface StackLaporanProps {
  modul: LaporanModul;
  judulBaru: string;
  judulDetail?: string;
}

/** The stack of a report module's route folder: its list, its form and its detail. */
export function StackLaporan({ modul, judulBaru, judulDetail = 'Detail Laporan' }: StackLaporanProps) {
  return (
    <StackFitur kembaliKe={alamatDaftar(modul)} siapkan={`/${ruteModul(modul)}/[id]`}>
      <Stack.Screen name="index" options={{ headerShown: false }} />
      <Stack.Screen name="create" options={{ title: judulBaru, presentation: 'modal' }} />
      <Stack.Screen name="[id]" options={{ title: judulDetail }} />
    </StackFitur>
  );
}
