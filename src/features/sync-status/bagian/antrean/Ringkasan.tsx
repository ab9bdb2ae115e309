import Camera from 'lucide-react-native/icons/camera';
import CircleAlert from 'lucide-react-native/icons/circle-alert';
import FileText from 'lucide-react-native/icons/file-text';
import { StyleSheet, View } from 'react-native';

import { Lencana } from '@/shared/ui/Chip';
import type { Ikon } from '@/shared/ui/ikon';
import { Kartu } from '@/shared/ui/Kartu';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import type { Antrean } from '../../data/use-status-antrean';

/** How much of the user's own work has not arrived. */
export function Ringkasan({ jumlahMutasi, jumlahFoto }: Pick<Antrean, 'jumlahMutasi' | 'jumlahFoto'>) {
  return (
    <View style={gaya.deret}>
      <SummaryTile Icon={FileText} label="Data belum terkirim" value={jumlahMutasi.belum} failed={jumlahMutasi.gagal} />
      <SummaryTile Icon={Camera} label="Foto belum terkirim" value={jumlahFoto.belum} failed={jumlahFoto.gagal} />
    </View>
  );
}

function SummaryTile({ Icon, label, value, failed }: { Icon: Ikon; label: string; value: number; failed: number }) {
  const { sekunderLembut, merah } = useWarna();
  return (
    <Kartu style={gaya.ubin}>
      <View style={gaya.baris}>
        <Icon size={14} color={sekunderLembut} />
        <Text variant="keterangan" warna="sekunderLembut" style={gaya.label}>
          {label}
        </Text>
      </View>
      <View style={[gaya.baris, gaya.nilai]}>
        <Text variant="besar">{value}</Text>
        {failed > 0 && <Lencana Icon={CircleAlert} nada="bahaya" warna={merah[700]} label={`${failed} gagal`} />}
      </View>
    </Kartu>
  );
}

const gaya = StyleSheet.create({
  deret: { flexDirection: 'row', gap: spacing.lg },
  // On a narrow phone only one of the labels wraps. The figures still stand beside each other.
  ubin: {
    flex: 1,
    justifyContent: 'space-between',
    gap: spacing.xs,
    paddingHorizontal: 14,
    paddingVertical: spacing.lg,
  },
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  label: { flexShrink: 1, fontWeight: '600' },
  nilai: { flexWrap: 'wrap', justifyContent: 'space-between' },
});
