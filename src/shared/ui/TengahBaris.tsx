import type { PropsWithChildren } from 'react';
import { View } from 'react-native';

import { useSkalaHuruf } from './huruf';

/** Holds an icon in the middle of the first line of the `label` text beside it, however large the letters are. */
export function TengahBaris({ children }: PropsWithChildren) {
  return <View style={{ height: TINGGI_BARIS * useSkalaHuruf(), justifyContent: 'center' }}>{children}</View>;
}

const TINGGI_BARIS = 18;
