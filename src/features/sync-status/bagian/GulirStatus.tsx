import type { ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useAtasKaca } from '@/components/daftar/LayarKaca';
import { useKontrolSegar, type Segar } from '@/components/daftar/segar';
import { TEPI } from '@/components/daftar/ukuran';
import { spacing } from '@/shared/ui/token';

/** The scrolling body of the sync screens, inside a `LayarKaca`. */
export function GulirStatus({ segar, children }: { segar?: Segar; children: ReactNode }) {
  const { atas, gulir } = useAtasKaca();
  const tepi = { paddingTop: atas + spacing.lg, paddingBottom: useSafeAreaInsets().bottom + spacing['3xl'] };
  return (
    <ScrollView {...gulir} refreshControl={useKontrolSegar(segar)} contentContainerStyle={[gaya.isi, tepi]}>
      {children}
    </ScrollView>
  );
}

const gaya = StyleSheet.create({
  isi: { paddingHorizontal: TEPI, gap: spacing.lg },
});
