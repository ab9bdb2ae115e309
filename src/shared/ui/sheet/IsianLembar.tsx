import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';

import { spacing, TARGET_SENTUH } from '../token';
import { SheetScrollView } from './SheetScrollView';

/** The fields of a sheet. Above the keyboard of a small phone they scroll, and a line of them and the buttons below stay in sight. */
export const IsianLembar = ({ children }: { children: ReactNode }) => (
  <SheetScrollView style={gaya.gulir} contentContainerStyle={gaya.isi}>
    {children}
  </SheetScrollView>
);

const gaya = StyleSheet.create({
  gulir: { minHeight: TARGET_SENTUH },
  isi: { gap: spacing.lg, paddingTop: spacing.xs, paddingHorizontal: spacing.xl },
});
