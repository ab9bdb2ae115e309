import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { useWarna } from '../tema';
import { Text } from '../Text';
import { spacing } from '../token';

/** A spinner with a text, shown while a sheet's input is being sent. */
export function SedangDikirim({ teks }: { teks: string }) {
  return (
    <View style={gaya.baris}>
      <ActivityIndicator size="small" color={useWarna().aksen} />
      <Text variant="label" warna="aksen">
        {teks}
      </Text>
    </View>
  );
}

const gaya = StyleSheet.create({ baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md } });
