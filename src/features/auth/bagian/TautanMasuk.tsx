import { Pressable, StyleSheet } from 'react-native';

import { PALET_TERANG as warna } from '@/shared/ui/palet';
import { Text } from '@/shared/ui/Text';

interface TautanMasukProps {
  label: string;
  onPress: () => void;
  disabled?: boolean;
  /** For leaving, which shouldn't draw the eye. */
  redup?: boolean;
}

/** A button that looks like a link, for what is done seldom. */
export function TautanMasuk({ label, onPress, disabled = false, redup = false }: TautanMasukProps) {
  return (
    <Pressable
      accessibilityRole="button"
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [gaya.tautan, pressed && gaya.ditekan]}
    >
      <Text style={[gaya.label, (redup || disabled) && gaya.labelRedup]}>{label}</Text>
    </Pressable>
  );
}

const gaya = StyleSheet.create({
  tautan: { minWidth: 48, minHeight: 48, justifyContent: 'center' },
  ditekan: { opacity: 0.6 },
  label: { fontSize: 13, lineHeight: 18, fontWeight: '600', color: warna.aksen },
  labelRedup: { color: warna.redup },
});
