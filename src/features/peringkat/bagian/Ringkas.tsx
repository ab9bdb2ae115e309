import { StyleSheet, View } from 'react-native';

import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';

import { teksAngka } from '../aturan';

export interface Angka {
  label: string;
  nilai: number | null;
  tebal?: boolean;
}

/** Some figures side by side, each under its name. */
export function Ringkas({ angka }: { angka: readonly Angka[] }) {
  const { permukaan, garis, abu } = useWarna();
  return (
    <View style={[gaya.kotak, { backgroundColor: permukaan, borderColor: garis }]}>
      {angka.map(({ label, nilai, tebal }, urutan) => (
        <View key={label} style={[gaya.angka, urutan > 0 && { borderLeftWidth: 1, borderLeftColor: abu[200] }]}>
          <Text variant="rubrik" numberOfLines={1}>
            {label.toUpperCase()}
          </Text>
          <Text
            variant="judul"
            warna={tebal ? 'teks' : 'sekunder'}
            numberOfLines={1}
            adjustsFontSizeToFit
            style={{ fontWeight: tebal ? '800' : '600' }}
          >
            {teksAngka(nilai)}
          </Text>
        </View>
      ))}
    </View>
  );
}

const gaya = StyleSheet.create({
  kotak: { flexDirection: 'row', borderWidth: 1, borderRadius: radius.xl, paddingVertical: spacing.lg },
  angka: { flex: 1, alignItems: 'center', gap: 2, paddingHorizontal: spacing.sm },
});
