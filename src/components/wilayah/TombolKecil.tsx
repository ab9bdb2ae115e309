import type { LucideIcon } from 'lucide-react-native';
import { StyleSheet } from 'react-native';

import { TARGET_SENTUH } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

interface TombolKecilProps {
  label: string;
  Ikon?: LucideIcon;
  /** For a button that unfolds something. */
  terbuka?: boolean;
  onPress: () => void;
}

/** A small text button beside the thing it acts on. */
export function TombolKecil({ label, Ikon, terbuka, onPress }: TombolKecilProps) {
  return (
    <Tombol
      rupa="polos"
      ukuran="kecil"
      label={label}
      Icon={Ikon}
      aria-expanded={terbuka}
      onPress={onPress}
      style={gaya.tombol}
    />
  );
}

const gaya = StyleSheet.create({
  // Taller than the row it stands in, for gloves.
  tombol: { minHeight: TARGET_SENTUH, marginVertical: -8, paddingHorizontal: 0 },
});
