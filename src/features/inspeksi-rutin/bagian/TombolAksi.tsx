import { StyleSheet } from 'react-native';

import { usePembesaranMuat } from '@/components/daftar/ukuran';
import type { Ikon } from '@/shared/ui/ikon';
import { Sentuh } from '@/shared/ui/Sentuh';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';

interface TombolAksiProps {
  teks: string;
  label?: string;
  Icon: Ikon;
  color: string;
  onPress: () => void;
}

/** A button of a header. Its text stands under the icon, so that the title keeps its room on a narrow phone. */
export function TombolAksi({ teks, label = teks, Icon, color, onPress }: TombolAksiProps) {
  return (
    <Sentuh aria-label={label} onPress={onPress} style={gaya.tombol}>
      <Icon size={18} color={color} />
      <Text
        variant="rubrik"
        numberOfLines={1}
        maxFontSizeMultiplier={usePembesaranMuat()}
        style={[gaya.teks, { color }]}
      >
        {teks}
      </Text>
    </Sentuh>
  );
}

const gaya = StyleSheet.create({
  tombol: {
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 2,
    paddingHorizontal: spacing.xs,
    borderRadius: radius.md,
  },
  teks: { letterSpacing: 0 },
});
