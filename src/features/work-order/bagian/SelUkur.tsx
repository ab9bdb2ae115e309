import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';

import type { TingkatUkur } from '../ukur-acuan';

interface SelUkurProps {
  label: string;
  nilai: string;
  tingkat?: TingkatUkur;
  /** Takes the room of two figures. */
  ganda?: boolean;
}

/** One figure of a measurement, under its name. */
export function SelUkur({ label, nilai, tingkat, ganda }: SelUkurProps) {
  const { merah, kuning, teks } = useWarna();
  const color = tingkat === 'buruk' ? merah[700] : tingkat === 'waspada' ? kuning[700] : teks;
  return (
    <View style={ganda ? gaya.ganda : gaya.sel}>
      <Text variant="keterangan" numberOfLines={1}>
        {label}
      </Text>
      <Text variant="label" numberOfLines={1} style={[gaya.nilai, { color }]}>
        {nilai}
      </Text>
    </View>
  );
}

export function BarisSelUkur({ children }: { children: ReactNode }) {
  return <View style={gaya.baris}>{children}</View>;
}

/** The frame of one measurement. */
export const gayaKotakUkur = buatGaya((palet) =>
  StyleSheet.create({
    kotak: {
      gap: spacing.sm,
      padding: spacing.lg,
      borderWidth: 1,
      borderRadius: radius.lg,
      borderColor: palet.garis,
    },
  }),
);

const gaya = StyleSheet.create({
  sel: { flex: 1 },
  // With the gap between the two, so that the columns stand under those of the row above.
  ganda: { flexGrow: 2, flexShrink: 1, flexBasis: spacing.md },
  baris: { flexDirection: 'row', gap: spacing.md },
  nilai: { fontWeight: '700', fontVariant: ['tabular-nums'] },
});
