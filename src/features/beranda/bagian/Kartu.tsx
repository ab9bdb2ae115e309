import type { ReactNode } from 'react';
import { View, type ViewStyle } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';

/** A sign on the left, two lines of text beside it. */
export function Kartu({ children }: { children: ReactNode }) {
  return <View style={gayaKartu(useWarna())}>{children}</View>;
}

const gayaKartu = buatGaya((palet): ViewStyle => ({
  flexDirection: 'row',
  alignItems: 'center',
  gap: spacing.xl,
  padding: spacing.xl,
  borderRadius: 16,
  borderWidth: 1,
  borderColor: palet.garisKartu,
  backgroundColor: palet.permukaan,
}));
