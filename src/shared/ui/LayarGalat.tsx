import type { ErrorBoundaryProps } from 'expo-router';
import { useEffect, type ReactNode } from 'react';

import { log } from '@/shared/monitoring/log';

import { KeadaanKosong } from './Keadaan';
import { useWarna } from './tema';
import { Tombol } from './Tombol';

interface LayarGalatProps extends ErrorBoundaryProps {
  /** What is safe, and what to do if it happens again. */
  pesan?: string;
  /** Further ways out. */
  children?: ReactNode;
}

/** Shown in the place of what couldn't be drawn. Without it the whole app would be blank. */
export function LayarGalat({
  error,
  retry,
  pesan = 'Data yang sudah tersimpan di HP tetap aman. Kalau ini terjadi lagi, tutup aplikasi lalu buka kembali.',
  children,
}: LayarGalatProps) {
  useEffect(() => log.error('[boot] layar gagal digambar', error), [error]);
  return (
    <KeadaanKosong
      judul="Layar ini tidak bisa ditampilkan"
      pesan={pesan}
      style={{ backgroundColor: useWarna().kanvas }}
    >
      <Tombol label="Coba lagi" onPress={() => void retry()} />
      {children}
    </KeadaanKosong>
  );
}
