import type { ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useAtasKaca } from '@/components/daftar/LayarKaca';
import { useKontrolSegar, type Segar } from '@/components/daftar/segar';
import { spacing } from '@/shared/ui/token';

/** The cards of one tab of a substation, scrolling under the header. */
export function GulirTab({ segar, children }: { segar?: Segar; children: ReactNode }) {
  const kaca = useAtasKaca();
  const tepi = { paddingTop: kaca.atas + spacing.md, paddingBottom: 32 + useSafeAreaInsets().bottom };
  return (
    <ScrollView {...kaca.gulir} contentContainerStyle={[gaya.isi, tepi]} refreshControl={useKontrolSegar(segar)}>
      {children}
    </ScrollView>
  );
}

const gaya = StyleSheet.create({ isi: { gap: spacing.md, paddingHorizontal: 10 } });
