import { Stack } from 'expo-router';
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { TINGGI_BILAH_DUA_BARIS } from '@/shared/ui/header/tinggi';

interface LayarAsetProps {
  /** Stands in the stack's header, and may have two lines. */
  judul: ReactNode;
  /** Stands at the header's right end. */
  kanan?: ReactNode;
  children: ReactNode;
}

/** The frame of one asset's screen. Its content begins below the header. */
export function LayarAset({ judul, kanan, children }: LayarAsetProps) {
  const { top } = useSafeAreaInsets();
  return (
    <View style={{ flex: 1, paddingTop: top + TINGGI_BILAH_DUA_BARIS }}>
      <Stack.Screen options={{ headerTitle: () => judul, headerRight: () => kanan }} />
      {children}
    </View>
  );
}
