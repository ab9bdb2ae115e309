import type { ErrorBoundaryProps } from 'expo-router';
import { useEffect } from 'react';

import { log } from '@/shared/monitoring/log';
import { Tombol } from '@/shared/ui/Tombol';

import { LayarPesan } from './LayarPesan';

/** Shown when drawing the app has failed. Without it Android would close the app without a message. */
export function LayarGalat({ error, retry }: ErrorBoundaryProps) {
  useEffect(() => log.error('[boot] layar gagal digambar', error), [error]);
  return (
    <LayarPesan
      judul="Layar ini tidak bisa ditampilkan"
      pesan="Data yang sudah tersimpan di HP tetap aman. Kalau ini terjadi lagi, tutup aplikasi lalu buka kembali."
    >
      <Tombol label="Coba lagi" onPress={() => void retry()} />
    </LayarPesan>
  );
}
