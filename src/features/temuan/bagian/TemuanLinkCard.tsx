import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { StyleSheet, View } from 'react-native';

import type { Laporan } from '@/shared/laporan/rekaman';
import { BarisItem } from '@/shared/ui/BarisItem';
import { Kartu } from '@/shared/ui/Kartu';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { useTemuanDetail } from '../data';
import { kabarLaporanLain } from '../status';
import { pembukaTemuan } from './TemuanReferenceCard';

/**
 * Links a report's detail to the finding that it answers, and says when another one answers it too. The link also works while
 * the finding can't be read.
 */
export function TemuanLinkCard({ laporan }: { laporan: Laporan & { temuanId?: string | null } }) {
  const { redup } = useWarna();
  const { temuanId } = laporan;
  const { data } = useTemuanDetail(temuanId);
  if (!temuanId) return null;
  const laporanLain = data && kabarLaporanLain(data, laporan);
  return (
    <Kartu style={gaya.kartu}>
      <View style={gaya.kepala}>
        <TriangleAlert size={13} color={redup} />
        <Text variant="rubrik">DARI TEMUAN</Text>
      </View>
      <BarisItem
        judul={data?.idLaporan ?? data?.idTemuan ?? 'Buka detail temuan'}
        keterangan={data?.klasifikasi ?? undefined}
        onPress={pembukaTemuan(temuanId)}
        style={gaya.baris}
      />
      {laporanLain && <KotakPesan nada="pending" pesan={laporanLain} style={gaya.kabar} />}
    </Kartu>
  );
}

const gaya = StyleSheet.create({
  // Its texts stand in one line with those of the cards below it.
  kartu: { padding: 14, paddingBottom: spacing.xs },
  kepala: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  baris: { paddingHorizontal: 0 },
  kabar: { marginBottom: spacing.md },
});
