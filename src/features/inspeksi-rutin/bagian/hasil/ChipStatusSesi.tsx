import { StyleSheet, View } from 'react-native';

import { teksBerwarnaGelap } from '@/shared/ui/kontras';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';

import { labelStatusSesi } from '../../aturan/teks-hasil';
import { warnaStatusSesi } from '../../warna';

/** The status of a session, with its dot. */
export function ChipStatusSesi({ status }: { status: string }) {
  const { gelap } = useWarna();
  const warna = warnaStatusSesi(status);
  return (
    <View style={gaya.chip}>
      <View style={[gaya.titik, { backgroundColor: warna }]} />
      <Text variant="label" style={[gaya.label, { color: gelap ? teksBerwarnaGelap(warna) : warna }]}>
        {labelStatusSesi(status)}
      </Text>
    </View>
  );
}

const gaya = StyleSheet.create({
  chip: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  titik: { width: 8, height: 8, borderRadius: radius.full },
  label: { fontWeight: '700' },
});
