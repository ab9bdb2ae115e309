import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { BAYANGAN_MENGAMBANG, PUTIH } from '@/shared/ui/warna';

import type { ProgresUnduh } from '../unduh';
import { WARNA_GALERI } from './warna';

/** Floats over the grid while photos are downloaded. */
export function BilahUnduh({ progress, onBatal }: { progress: ProgresUnduh; onBatal: () => void }) {
  return (
    <View style={[gaya.bilah, { bottom: useSafeAreaInsets().bottom + spacing.xl }]}>
      <ActivityIndicator color={PUTIH} />
      <Text
        variant="label"
        aria-live="polite"
        style={gaya.teks}
      >{`Mengunduh ${progress.done}/${progress.total} foto`}</Text>
      <Tombol label="Batal" rupa="polos" warna={WARNA_GALERI.batal} onPress={onBatal} />
    </View>
  );
}

const gaya = StyleSheet.create({
  bilah: {
    position: 'absolute',
    left: spacing.xl,
    right: spacing.xl,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.lg,
    paddingLeft: spacing.xl,
    paddingVertical: spacing.xs,
    borderRadius: radius.xl,
    backgroundColor: WARNA_GALERI.bilah,
    boxShadow: BAYANGAN_MENGAMBANG,
  },
  teks: { flex: 1, color: PUTIH, fontVariant: ['tabular-nums'] },
});
