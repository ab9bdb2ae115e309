import Eye from 'lucide-react-native/icons/eye';
import EyeOff from 'lucide-react-native/icons/eye-off';
import { StyleSheet } from 'react-native';

import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';
import { TombolIkon } from '@/shared/ui/Tombol';

/** Shows or hides a password. It stands at the end of the field and reaches to its frame. `kolom` tells one of several fields. */
export function TombolTampak({ tampak, kolom, onPress }: { tampak: boolean; kolom?: string; onPress: () => void }) {
  return (
    <TombolIkon
      Icon={tampak ? EyeOff : Eye}
      label={tampak ? 'Sembunyikan password' : 'Tampilkan password'}
      accessibilityHint={kolom}
      warna={useWarna().redup}
      onPress={onPress}
      style={gaya.tombol}
    />
  );
}

const gaya = StyleSheet.create({ tombol: { marginRight: -spacing.lg, marginVertical: -1 } });
