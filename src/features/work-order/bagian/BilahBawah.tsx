import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { TEPI } from '@/components/daftar/ukuran';
import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';

/** Lies over the end of a list while several of its rows are chosen. */
export function BilahBawah({ children }: { children: ReactNode }) {
  const { bottom } = useSafeAreaInsets();
  return <View style={[gayaBilah(useWarna()).bilah, { paddingBottom: Math.max(bottom, spacing.lg) }]}>{children}</View>;
}

export function BarisBilah({ children }: { children: ReactNode }) {
  return <View style={gaya.baris}>{children}</View>;
}

const gaya = StyleSheet.create({ baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md } });

const gayaBilah = buatGaya((palet) =>
  StyleSheet.create({
    bilah: {
      position: 'absolute',
      left: 0,
      right: 0,
      bottom: 0,
      gap: spacing.md,
      paddingTop: spacing.sm,
      paddingHorizontal: TEPI,
      borderTopWidth: 1,
      borderTopColor: palet.garis,
      backgroundColor: palet.permukaan,
    },
  }),
);
