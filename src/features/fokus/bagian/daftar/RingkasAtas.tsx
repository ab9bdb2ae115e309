import { StyleSheet, View } from 'react-native';

import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { warnaFokusTema, type WarnaFokus } from '../../warna';

export interface ButirRingkas {
  label: string;
  nilai?: number | null;
  nada?: WarnaFokus;
}

/** The figures in the top card. All but the first are left out while they are zero. Without any, their line stays. */
export function RingkasAtas({ butir }: { butir: readonly ButirRingkas[] }) {
  const tema = warnaFokusTema(useWarna());
  return (
    <View style={gaya.baris}>
      {butir.length === 0 && <Text variant="keterangan"> </Text>}
      {butir.map(({ label, nilai, nada }, ke) => {
        const angka = nilai ?? 0;
        if (ke > 0 && angka <= 0) return null;
        const warna = nada && angka > 0 ? tema[nada] : null;
        return (
          <Text key={label} variant="keterangan" style={{ color: warna ?? tema.redup }}>
            <Text style={[gaya.angka, { color: warna ?? tema.teks }]}>{angka}</Text> {label}
          </Text>
        );
      })}
    </View>
  );
}

const gaya = StyleSheet.create({
  baris: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.lg },
  angka: { fontWeight: '700', fontVariant: ['tabular-nums'] },
});
