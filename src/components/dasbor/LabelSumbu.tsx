import { StyleSheet, View } from 'react-native';

import { Text } from '@/shared/ui/Text';

const LEBAR = 36;

/** A label under the middle of each column, or none where it is empty. A label may be wider than its column. */
export function LabelSumbu({ label }: { label: readonly string[] }) {
  return (
    <View aria-hidden style={gaya.sumbu}>
      {label.map((teks, index) =>
        teks ? (
          <Text key={index} warna="redup" style={[gaya.label, { left: `${((index + 0.5) / label.length) * 100}%` }]}>
            {teks}
          </Text>
        ) : null,
      )}
    </View>
  );
}

const gaya = StyleSheet.create({
  sumbu: { height: 14, marginTop: 4 },
  label: {
    position: 'absolute',
    width: LEBAR,
    marginLeft: -LEBAR / 2,
    fontSize: 10,
    lineHeight: 14,
    textAlign: 'center',
  },
});
