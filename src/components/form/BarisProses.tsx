import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

/** One line that says what the app is busy with. */
export function BarisProses({ teks }: { teks: string }) {
  return (
    <View aria-live="polite" style={gaya.baris}>
      <ActivityIndicator size={14} color={useWarna().aksen} />
      <Text variant="keterangan" warna="sekunder" style={gaya.teks}>
        {teks}
      </Text>
    </View>
  );
}

const gaya = StyleSheet.create({
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  teks: { flexShrink: 1 },
});
