import { useRef, useState, type ComponentProps, type ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { teksDiSolid } from '@/shared/ui/kontras';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { KepalaLembar } from '@/shared/ui/sheet/KepalaLembar';
import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

import { FilterDropdown } from './FilterDropdown';

/** One dropdown of the sheet. */
export interface DimensiLembar extends Omit<ComponentProps<typeof FilterDropdown>, 'accent' | 'open' | 'onToggleOpen'> {
  key: string;
}

interface Props {
  visible: boolean;
  onClose: () => void;
  accent: string;
  activeCount: number;
  /** Stands under the title while nothing is chosen. */
  keterangan: string;
  onResetAll: () => void;
  /** Is called only while the sheet shows, with what draws the dropdowns. */
  children: (gambar: (dimensi: readonly DimensiLembar[]) => ReactNode) => ReactNode;
}

/** A dropdown for each dimension. Every choice takes effect at once; the button at the foot only closes the sheet. */
export function LembarDimensi({ visible, onClose, accent, activeCount, keterangan, onResetAll, children }: Props) {
  const { gelap } = useWarna();
  const [terbuka, setTerbuka] = useState<string | null>(null);
  const gulir = useRef<ScrollView>(null);
  const gambar = (semua: readonly DimensiLembar[]) =>
    semua.map(({ key, ...dimensi }) => (
      <View
        key={key}
        // On a small phone the open dropdown's options would otherwise stay below the sheet's edge.
        onLayout={({ nativeEvent }) => key === terbuka && gulir.current?.scrollTo({ y: nativeEvent.layout.y })}
      >
        <FilterDropdown
          {...dimensi}
          accent={accent}
          open={key === terbuka}
          onToggleOpen={() => setTerbuka(key === terbuka ? null : key)}
        />
      </View>
    ));
  return (
    <BottomSheet visible={visible} onClose={onClose} maxHeightPct="88%">
      <KepalaLembar
        judul="Filter Data"
        keterangan={activeCount > 0 ? `${activeCount} filter aktif` : keterangan}
        ujung={
          activeCount > 0 && <Tombol label="Reset" rupa="lembut" nada="netral" ukuran="kecil" onPress={onResetAll} />
        }
      />
      <ScrollView ref={gulir} style={gaya.gulir} contentContainerStyle={gaya.isi} keyboardShouldPersistTaps="handled">
        {children(gambar)}
      </ScrollView>
      <Tombol
        label="Terapkan Filter"
        warna={teksDiSolid(accent, gelap)}
        style={[gaya.terapkan, { backgroundColor: accent }]}
        onPress={onClose}
      />
    </BottomSheet>
  );
}

const gaya = StyleSheet.create({
  gulir: { flexGrow: 0, maxHeight: 560 },
  isi: { gap: spacing.md, paddingHorizontal: spacing.xl },
  terapkan: { marginHorizontal: spacing.xl, marginTop: spacing.xl },
});
