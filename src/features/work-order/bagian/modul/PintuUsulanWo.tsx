import { router } from 'expo-router';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import Sparkles from 'lucide-react-native/icons/sparkles';
import { StyleSheet, View } from 'react-native';

import { RADIUS_KARTU } from '@/components/daftar/ukuran';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { fmtAngka } from '@/shared/util/angka';

import { useUsulanWo } from '../../usulan/data';

/** Leads to the proposals, and says how many wait. A failed read leaves the figures out. */
export function PintuUsulanWo() {
  const { aksen, aksenTint, merah } = useWarna();
  const rows = useUsulanWo().data?.rows;
  const darurat = rows?.filter(({ prioritas }) => prioritas === 'DARURAT').length ?? 0;
  return (
    <Sentuh
      aria-label={rows ? `Usulan WO, ${rows.length} usulan` : 'Usulan WO'}
      onPress={() => router.push('/work-order/usulan')}
      style={[gaya.pintu, { backgroundColor: aksenTint }]}
    >
      <Sparkles size={18} color={aksen} />
      <View style={gaya.teks}>
        <Text variant="label" numberOfLines={1} style={gaya.judul}>
          {rows ? `Usulan WO · ${fmtAngka(rows.length)}` : 'Usulan WO'}
          {darurat > 0 && (
            <Text variant="label" style={[gaya.judul, { color: merah[700] }]}>{` · ${darurat} darurat`}</Text>
          )}
        </Text>
        <Text variant="keterangan" numberOfLines={1}>
          Dari pengukuran gardu — unbalance, beban lebih, tegangan turun
        </Text>
      </View>
      <ChevronRight size={18} color={aksen} />
    </Sentuh>
  );
}

const gaya = StyleSheet.create({
  pintu: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.lg,
    paddingHorizontal: spacing.lg,
    paddingVertical: spacing.md,
    borderRadius: RADIUS_KARTU,
  },
  teks: { flex: 1 },
  judul: { fontWeight: '700' },
});
