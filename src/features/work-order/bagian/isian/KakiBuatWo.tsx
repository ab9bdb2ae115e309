import { StyleSheet, View } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

interface KakiBuatWoProps {
  /** Why the form can't be sent yet. */
  alasan: string | null;
  online: boolean;
  /** How many work orders the form makes. */
  jumlah: number;
  /** The step that is running. */
  proses: string | null;
  onBuat: () => void;
}

/** The foot of a form that makes work orders: what is missing, and the button. */
export function KakiBuatWo({ alasan, online, jumlah, proses, onBuat }: KakiBuatWoProps) {
  const gaya = gayaKaki(useWarna());
  const halangan = alasan
    ? `Belum bisa dibuat: ${alasan}`
    : online
      ? null
      : 'Tidak ada koneksi — Work Order hanya bisa dibuat saat online.';
  return (
    <View style={gaya.kaki}>
      {halangan && !proses && (
        <Text variant="keterangan" warna="pendingTeks">
          {halangan}
        </Text>
      )}
      <Tombol
        label={proses ?? (jumlah > 1 ? `Buat ${jumlah} WO` : 'Buat WO')}
        sibuk={proses !== null}
        disabled={halangan !== null}
        onPress={onBuat}
      />
    </View>
  );
}

const gayaKaki = buatGaya((palet) =>
  StyleSheet.create({
    kaki: {
      gap: spacing.sm,
      paddingTop: spacing.md,
      paddingHorizontal: spacing.xl,
      borderTopWidth: 1,
      borderTopColor: palet.garisHalus,
    },
  }),
);
