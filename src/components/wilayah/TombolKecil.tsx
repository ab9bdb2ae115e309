import type { LucideIcon } from 'lucide-react-native';
import { Pressable, StyleSheet } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

interface TombolKecilProps {
  label: string;
  Ikon?: LucideIcon;
  /** For a button that unfolds something. */
  terbuka?: boolean;
  onPress: () => void;
}

/** A button in words, beside what it acts on. */
export function TombolKecil({ label, Ikon, terbuka, onPress }: TombolKecilProps) {
  const palet = useWarna();
  const gaya = gayaTombol(palet);
  return (
    <Pressable
      role="button"
      aria-expanded={terbuka}
      onPress={onPress}
      style={({ pressed }) => [gaya.tombol, pressed && gaya.ditekan]}
    >
      {Ikon && <Ikon size={16} color={palet.aksen} />}
      <Text style={gaya.label}>{label}</Text>
    </Pressable>
  );
}

const gayaTombol = buatGaya((palet) =>
  StyleSheet.create({
    tombol: {
      minWidth: 48,
      minHeight: 48,
      // Taller than the row it stands in, for gloves.
      marginVertical: -8,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'flex-end',
      gap: spacing.xs,
    },
    ditekan: { opacity: 0.6 },
    label: { fontSize: 13, lineHeight: 18, fontWeight: '700', color: palet.aksen },
  }),
);
