import type { ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { KeadaanMemuat } from '@/shared/ui/Keadaan';
import { KotakPesan, type KotakPesanProps } from '@/shared/ui/KotakPesan';
import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

export function Memuat({ pesan = 'Memuat detail...' }: { pesan?: string }) {
  return <KeadaanMemuat pesan={pesan} />;
}

interface KotakGagalProps extends Pick<KotakPesanProps, 'nada' | 'Icon' | 'judul' | 'pesan'> {
  onUlang: () => void;
}

/** Says in the place of some cards why they can't be shown, with the way to try again. */
export function KotakGagal({ nada = 'bahaya', onUlang, ...pesan }: KotakGagalProps) {
  const { permukaan } = useWarna();
  return (
    <KotakPesan nada={nada} {...pesan}>
      <Tombol
        label="Coba lagi"
        rupa="garis"
        ukuran="kecil"
        onPress={() => onUlang()}
        style={[gaya.ulang, { backgroundColor: permukaan }]}
      />
    </KotakPesan>
  );
}

/** The column of cards under the tabs of a detail. */
export function GulirDetail({ children }: { children: ReactNode }) {
  const { bottom } = useSafeAreaInsets();
  return (
    <ScrollView contentContainerStyle={[gaya.kolom, { paddingBottom: bottom + spacing.xl }]}>{children}</ScrollView>
  );
}

const gaya = StyleSheet.create({
  ulang: { alignSelf: 'flex-start' },
  kolom: { gap: spacing.md, paddingTop: spacing.lg, paddingHorizontal: spacing.lg },
});
