import { Link } from 'expo-router';
import { StyleSheet, View } from 'react-native';

import { buatGaya } from './gaya';
import { JudulLayar } from './header/JudulLayar';
import { ScreenLayout } from './ScreenLayout';
import { useWarna } from './tema';
import { Text } from './Text';
import { spacing } from './token';

export function NotFoundScreen() {
  const gaya = gayaTidakDitemukan(useWarna());
  return (
    <ScreenLayout>
      <JudulLayar judul="Halaman tidak ditemukan" />
      <View style={gaya.kolom}>
        <Text accessibilityRole="header" style={gaya.kode}>
          404
        </Text>
        <Text style={gaya.pesan}>Halaman yang Anda cari tidak ada.</Text>
        <Link href="/" dismissTo asChild>
          <Text style={gaya.tautan}>Kembali ke beranda</Text>
        </Link>
      </View>
    </ScreenLayout>
  );
}

const gayaTidakDitemukan = buatGaya((palet) =>
  StyleSheet.create({
    kolom: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: spacing.xl },
    kode: { fontSize: 42, fontWeight: '300', color: palet.teks },
    pesan: { fontSize: 14, fontWeight: '300', color: palet.teks },
    tautan: {
      paddingVertical: spacing.xl,
      marginVertical: -spacing.xl,
      textDecorationLine: 'underline',
      ...(palet.gelap && { color: palet.aksen }),
    },
  }),
);
