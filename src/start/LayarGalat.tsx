import type { ErrorBoundaryProps } from 'expo-router';
import { useEffect } from 'react';
import { Pressable, StyleSheet } from 'react-native';

import { log } from '@/shared/monitoring/log';
import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';

import { LayarPesan } from './LayarPesan';

/** Instead of the app when drawing it has failed; Android would close it without a word. */
export function LayarGalat({ error, retry }: ErrorBoundaryProps) {
  const gaya = gayaGalat(useWarna());
  useEffect(() => log.error('[boot] layar gagal digambar', error), [error]);
  return (
    <LayarPesan
      judul="Layar ini tidak bisa ditampilkan"
      pesan="Data yang sudah tersimpan di HP tetap aman. Kalau ini terjadi lagi, tutup aplikasi lalu buka kembali."
    >
      <Pressable role="button" onPress={() => void retry()} style={gaya.tombol}>
        <Text style={gaya.teksTombol}>Coba lagi</Text>
      </Pressable>
    </LayarPesan>
  );
}

const gayaGalat = buatGaya((palet) =>
  StyleSheet.create({
    tombol: {
      minHeight: 48,
      justifyContent: 'center',
      marginTop: spacing.md,
      paddingHorizontal: spacing['3xl'],
      borderRadius: radius.md,
      backgroundColor: palet.aksenIsi,
    },
    teksTombol: { fontSize: 15, fontWeight: '600', color: palet.teksDiAksen },
  }),
);
