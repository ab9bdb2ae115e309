import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { buatGaya } from '../gaya';
import { useWarna } from '../tema';
import { Text } from '../Text';
import { spacing } from '../token';

interface KakiLembarProps {
  /** Why the input can't be saved yet. */
  pesan?: string | null;
  /** The buttons. */
  children: ReactNode;
}

/** The foot of a sheet with more fields than fit: it stays in sight while these scroll above it. */
export function KakiLembar({ pesan, children }: KakiLembarProps) {
  const gaya = gayaKaki(useWarna());
  return (
    <View style={gaya.kaki}>
      {pesan ? (
        <Text variant="label" warna="bahaya" role="alert" style={gaya.pesan}>
          {pesan}
        </Text>
      ) : null}
      {children}
    </View>
  );
}

const gayaKaki = buatGaya((palet) =>
  StyleSheet.create({
    kaki: {
      gap: spacing.md,
      paddingTop: spacing.lg,
      paddingHorizontal: spacing.xl,
      borderTopWidth: 1,
      borderTopColor: palet.garis,
    },
    pesan: { textAlign: 'center' },
  }),
);
