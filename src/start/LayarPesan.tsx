import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

/** Says why the app isn't there. */
export function LayarPesan({ judul, pesan, children }: { judul: string; pesan: string; children?: ReactNode }) {
  const gaya = gayaPesan(useWarna());
  return (
    <View style={gaya.layar}>
      <Text role="heading" style={gaya.judul}>
        {judul}
      </Text>
      <Text style={gaya.pesan}>{pesan}</Text>
      {children}
    </View>
  );
}

const gayaPesan = buatGaya((palet) =>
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
