import type { Ref } from 'react';
import { StyleSheet, View, type ViewProps } from 'react-native';

import { buatGaya } from './gaya';
import { Sentuh, type SentuhProps } from './Sentuh';
import { useWarna } from './tema';
import { radius, spacing } from './token';

export interface KartuProps
  extends Omit<ViewProps, 'hitSlop'>, Pick<SentuhProps, 'sibuk' | 'gayaDitekan' | 'gayaMati'> {
  /** Makes the whole card a button. */
  onPress?: () => void;
  disabled?: boolean;
  ref?: Ref<View>;
}

/** A surface that holds one subject. Rows that reach its edges ask for `padding: 0` in the style. */
export function Kartu({ style, ...lainnya }: KartuProps) {
  const Dasar = lainnya.onPress ? Sentuh : View;
  return <Dasar style={[gayaKartu(useWarna()).kartu, style]} {...lainnya} />;
}

const gayaKartu = buatGaya((palet) =>
  StyleSheet.create({
    kartu: {
      padding: spacing.xl,
      borderRadius: radius.xl,
      borderWidth: 1,
      borderColor: palet.garisKartu,
      backgroundColor: palet.permukaan,
    },
  }),
);
