import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import { StyleSheet, View } from 'react-native';

import { TEPI } from '@/components/daftar/ukuran';
import { useTerhubung } from '@/shared/network/net';
import { Chip } from '@/shared/ui/Chip';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { fmtAngka } from '@/shared/util/angka';

interface KabarRekapProps {
  /** A chip that shows only the rows that need attention. It stands there while there are any. */
  perhatian: { label: string; jumlah: number; aktif: boolean; onAlih: () => void };
  /** What the list adds up to. */
  ringkasan: string;
}

/** Stands between the filter bar and the rows of a register that is on the phone. */
export function KabarRekap({ perhatian: { label, jumlah, aktif, onAlih }, ringkasan }: KabarRekapProps) {
  const palet = useWarna();
  const terhubung = useTerhubung();
  return (
    <View style={gaya.kabar}>
      {(jumlah > 0 || aktif) && (
        <Chip
          Icon={TriangleAlert}
          label={`${label} · ${fmtAngka(jumlah)}`}
          terpilih={aktif}
          warna={aktif ? palet.pendingTeks : undefined}
          style={[gaya.perhatian, aktif && { borderColor: palet.pending, backgroundColor: palet.pendingTint }]}
          onPress={onAlih}
        />
      )}
      {!terhubung && (
        <KotakPesan nada="pending" Icon={WifiOff} pesan="Offline · menampilkan data tersimpan" style={gaya.offline} />
      )}
      <Text variant="keterangan" style={gaya.ringkasan}>
        {ringkasan}
      </Text>
    </View>
  );
}

const gaya = StyleSheet.create({
  kabar: { gap: spacing.md, paddingHorizontal: TEPI },
  perhatian: { alignSelf: 'flex-start' },
  offline: { paddingVertical: spacing.md },
  ringkasan: { paddingHorizontal: spacing.xs, fontVariant: ['tabular-nums'] },
});
