import { StyleSheet, View } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

/** In a browser, while another tab has the app: two would send the same reports, and each for whoever signed in there. */
export function LayarTabLain() {
  const gaya = gayaTabLain(useWarna());
  return (
    <View style={gaya.layar}>
      <Text role="heading" style={gaya.judul}>
        Aplikasi sudah terbuka di tab lain
      </Text>
      <Text style={gaya.pesan}>Lanjutkan di tab itu, atau tutup. Setelah ditutup, halaman ini terbuka sendiri.</Text>
    </View>
  );
}

const gayaTabLain = buatGaya((palet) =>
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
  }),
);
