import { StyleSheet } from 'react-native';

import { useTerhubung } from '@/shared/network/net';
import { Text } from '@/shared/ui/Text';
import { useSekarang } from '@/shared/util/use-sekarang';
import { relativeTime } from '@/shared/util/wita';

interface CatatanSumberProps {
  /** When the lines that are shown were stored. */
  disimpan: number | null;
  /** What the lines are called, on a screen that also shows other things. */
  objek?: string;
}

/** Says how old the lines are. */
export function CatatanSumber({ disimpan, objek }: CatatanSumberProps) {
  const terhubung = useTerhubung();
  const sekarang = useSekarang();
  const umur = disimpan !== null && relativeTime(disimpan, sekarang);
  if (terhubung && !umur) return null;
  return (
    <Text variant="keterangan" warna={terhubung ? 'petunjuk' : 'bahaya'} style={gaya.catatan}>
      {terhubung
        ? `${objek ? `${objek} diperbarui` : 'Diperbarui'} ${umur}`
        : `Anda sedang offline · menampilkan data tersimpan${umur ? ` (${umur})` : ''}`}
    </Text>
  );
}

const gaya = StyleSheet.create({ catatan: { textAlign: 'center' } });
