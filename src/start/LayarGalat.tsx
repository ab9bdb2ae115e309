import type { ErrorBoundaryProps } from 'expo-router';
import { useEffect } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';

import { log } from '@/shared/monitoring/log';
import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';

/** Instead of the app when drawing it has failed; Android would close it without a word. */
export function LayarGalat({ error, retry }: ErrorBoundaryProps) {
  const gaya = gayaGalat(useWarna());
  useEffect(() => log.error('[boot] layar gagal digambar', error), [error]);
  return (
    <View style={gaya.layar}>
      <Text role="heading" style={gaya.judul}>
        Layar ini tidak bisa ditampilkan
      </Text>
      <Text style={gaya.pesan}>
        Data yang sudah tersimpan di HP tetap aman. Kalau ini terjadi lagi, tutup aplikasi lalu buka kembali.
      </Text>
      <Pressable role="button" onPress={() => void retry()} style={gaya.tombol}>
        <Text style={gaya.teksTombol}>Coba lagi</Text>
      </Pressable>
    </View>
  );
}

const gayaGalat = buatGaya((palet) =>
  StyleSheet.create({
    layar: {
      flex: 1,
      alignItems: 'center',
      justifyContent: 'center',
      gap: spacing.lg,
      padding: spacing['3xl'],
      backgroundColor: palet.kanvas,
    },
    judul: { fontSize: 18, fontWeight: '700', textAlign: 'center', color: palet.teks },
    pesan: { maxWidth: 360, fontSize: 14, lineHeight: 21, textAlign: 'center', color: palet.sekunder },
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
