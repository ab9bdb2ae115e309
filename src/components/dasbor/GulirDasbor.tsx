import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { useKendaliLayar } from '@/components/daftar/konteks-layar';
import { useAtasKaca } from '@/components/daftar/LayarKaca';
import { useKontrolSegar, type Segar } from '@/components/daftar/segar';
import { JARAK, TEPI } from '@/components/daftar/ukuran';
import { useOnline } from '@/shared/network/net';
import { Text } from '@/shared/ui/Text';

/** A dashboard tab: its blocks one below the other, scrolling under the header. */
export function GulirDasbor({ segar, children }: { segar?: Segar; children: ReactNode }) {
  const kaca = useAtasKaca();
  return (
    <ScrollView
      {...kaca.gulir}
      // The sheets of its pickers belong to it too: by default it would take the first tap beside their search fields.
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={kaca.isi}
      refreshControl={useKontrolSegar(segar)}
      onScroll={useKendaliLayar()?.saatGulir}
      scrollEventThrottle={100}
    >
      <View style={gaya.isi}>{children}</View>
    </ScrollView>
  );
}

/** A dashboard's last line. It shows only without a connection. */
export function CatatanSaatOffline({ children }: { children: string }) {
  if (useOnline()) return null;
  return (
    <Text variant="keterangan" warna="bahaya" style={gaya.catatan}>
      {children}
    </Text>
  );
}

const gaya = StyleSheet.create({
  isi: { gap: JARAK, paddingHorizontal: TEPI, paddingTop: JARAK, paddingBottom: 100 },
  catatan: { textAlign: 'center' },
});
