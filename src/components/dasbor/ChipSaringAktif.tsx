import X from 'lucide-react-native/icons/x';
import { StyleSheet, View } from 'react-native';

import { RADIUS_KARTU } from '@/components/daftar/ukuran';
import type { ChipSaring } from '@/shared/dashboard/saring';
import { Chip } from '@/shared/ui/Chip';
import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

export interface ChipSaringAktifProps {
  chip: readonly ChipSaring[];
  onLepas: (chip: ChipSaring) => void;
  onLepasSemua: () => void;
}

/** What a dashboard is narrowed by. A tap on a chip takes that back. */
export function ChipSaringAktif({ chip, onLepas, onLepasSemua }: ChipSaringAktifProps) {
  const { aksenTint, teks, redup } = useWarna();
  if (chip.length === 0) return null;
  return (
    <View style={[gaya.pita, { backgroundColor: aksenTint }]}>
      {chip.map((satu) => (
        <Chip
          key={`${satu.key}:${satu.nilai ?? ''}`}
          label={satu.teks}
          aria-label={`Lepas saringan ${satu.teks}`}
          aria-selected={undefined}
          warna={teks}
          ujung={<X size={14} color={redup} style={gaya.silang} />}
          style={gaya.chip}
          onPress={() => onLepas(satu)}
        />
      ))}
      <Tombol
        label="Lepas semua"
        rupa="polos"
        ukuran="kecil"
        style={gaya.semua}
        gayaLabel={gaya.tebal}
        onPress={() => onLepasSemua()}
      />
    </View>
  );
}

const gaya = StyleSheet.create({
  pita: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm, padding: spacing.sm, borderRadius: RADIUS_KARTU },
  chip: { maxWidth: '100%', borderWidth: 0 },
  silang: { flexShrink: 0 },
  semua: { marginLeft: 'auto', paddingHorizontal: spacing.md },
  tebal: { fontWeight: '700' },
});
