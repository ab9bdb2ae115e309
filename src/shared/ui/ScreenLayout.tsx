import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';

import { StatusBarTema } from './StatusBarTema';
import { spacing } from './token';

interface Props {
  children: ReactNode;
  scroll?: boolean;
  padding?: boolean;
}

/** The frame of a plain screen. The navigator draws the background. */
export function ScreenLayout({ children, scroll = false, padding = true }: Props) {
  const isi = <View style={[gaya.penuh, padding && gaya.berjarak]}>{children}</View>;
  return (
    <SafeAreaView edges={['top']} style={gaya.penuh}>
      <StatusBarTema />
      {scroll ? (
        <ScrollView style={gaya.penuh} contentContainerStyle={gaya.setinggiLayar}>
          {isi}
        </ScrollView>
      ) : (
        isi
      )}
    </SafeAreaView>
  );
}

const gaya = StyleSheet.create({
  penuh: { flex: 1 },
  berjarak: { padding: spacing.xl },
  setinggiLayar: { flexGrow: 1 },
});
