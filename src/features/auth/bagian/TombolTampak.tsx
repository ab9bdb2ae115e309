import Eye from 'lucide-react-native/icons/eye';
import EyeOff from 'lucide-react-native/icons/eye-off';
import { type ColorValue, Pressable, StyleSheet } from 'react-native';

import { PALET_TERANG } from '@/shared/ui/palet';

interface TombolTampakProps {
  tampak: boolean;
  onPress: () => void;
  warna?: ColorValue;
}

/** At the end of a password field. */
export function TombolTampak({ tampak, onPress, warna = PALET_TERANG.redup }: TombolTampakProps) {
  const Ikon = tampak ? EyeOff : Eye;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={tampak ? 'Sembunyikan password' : 'Tampilkan password'}
      onPress={onPress}
      style={gaya.tombol}
    >
      <Ikon size={20} color={warna} />
    </Pressable>
  );
}

const gaya = StyleSheet.create({ tombol: { width: 52, alignItems: 'center', justifyContent: 'center' } });
