import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { StyleSheet, View } from 'react-native';

import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

type Nama = string | null | undefined;

interface WilayahRekapProps {
  segmen: Nama;
  /** The levels above the segment, from the top. Empty ones are left out. */
  jalur: readonly Nama[];
}

/** Where a report's work was done: the segment, and under it the units, the feeder and the zone. */
export function WilayahRekap({ segmen, jalur }: WilayahRekapProps) {
  const { pudar } = useWarna();
  const bernama = !!segmen?.trim();
  const tingkat = jalur.filter((nama) => nama?.trim());
  return (
    <View style={gaya.blok}>
      <Text variant="judul" warna={bernama ? 'teks' : 'pudar'}>
        {bernama ? segmen : 'Belum ada segmen'}
      </Text>
      {tingkat.length > 0 && (
        <View style={gaya.jalur}>
          {tingkat.map((nama, nomor) => (
            <View key={nomor} style={gaya.tingkat}>
              <Text variant="keterangan" style={gaya.nama}>
                {nama}
              </Text>
              {nomor < tingkat.length - 1 && <ChevronRight size={12} color={pudar} />}
            </View>
          ))}
        </View>
      )}
    </View>
  );
}

const gaya = StyleSheet.create({
  blok: { gap: 2 },
  jalur: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.xs },
  tingkat: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs, maxWidth: '100%' },
  nama: { flexShrink: 1, fontWeight: '500' },
});
