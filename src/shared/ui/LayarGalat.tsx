import type { ErrorBoundaryProps } from 'expo-router';
import { useEffect, type ReactNode } from 'react';

import { log } from '@/shared/monitoring/log';

import { KeadaanKosong } from './Keadaan';
import { useWarna } from './tema';
import { Tombol } from './Tombol';

interface LayarGalatProps extends ErrorBoundaryProps {
  /** Further ways out. */
  children?: ReactNode;
}

/** Shown in the place of what couldn't be drawn. Without it the whole app would be blank. */
export function LayarGalat({ error, retry, children }: LayarGalatProps) {
  useEffect(() => log.error('[boot] layar gagal digambar', error), [error]);
  return (
    <KeadaanKosong
      judul="Layar ini tidak bisa ditampilkan"
      pesan="Data yang sudah tersimpan di HP tetap aman. Kalau ini terjadi lagi, tutup aplikasi lalu buka kembali."
      style={{ backgroundColor: useWarna().kanvas }}
    >
      <Tombol label="Coba lagi" onPress={() => void retry()} />
      {children}
    </KeadaanKosong>
  );
}
