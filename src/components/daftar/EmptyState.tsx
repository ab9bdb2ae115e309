import { StyleSheet } from 'react-native';

import { cobaLagi } from '@/shared/ui/coba-lagi';
import type { Ikon } from '@/shared/ui/ikon';
import { KeadaanKosong } from '@/shared/ui/Keadaan';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

interface Props {
  Icon: Ikon;
  title: string;
  subtitle?: string;
  /** The button needs both. */
  actionLabel?: string;
  onAction?: () => void;
  variant?: keyof typeof NADA;
}

const NADA = { default: 'aksen', compact: 'netral', error: 'bahaya' } as const;

/** Stands in a list that has nothing to show. */
export function EmptyState({ Icon, title, subtitle, actionLabel, onAction, variant = 'default' }: Props) {
  const ringkas = variant === 'compact';
  const jalankan = (aksi: () => void) => (variant === 'error' ? cobaLagi(aksi) : aksi());
  return (
    <KeadaanKosong
      Icon={Icon}
      sisiIkon={ringkas ? 48 : 72}
      nada={NADA[variant]}
      judul={title}
      pesan={subtitle}
      style={ringkas ? gaya.ringkas : gaya.lega}
    >
      {actionLabel && onAction ? <Tombol label={actionLabel} onPress={() => jalankan(onAction)} /> : null}
    </KeadaanKosong>
  );
}

const gaya = StyleSheet.create({
  lega: { paddingVertical: 72 },
  ringkas: { paddingVertical: spacing['3xl'] },
});
