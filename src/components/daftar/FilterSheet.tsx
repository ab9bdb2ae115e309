import { useMemo, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { useAuth } from '@/shared/auth/store';
import {
  DIMENSI_BAKU,
  DIMENSI_REKAP,
  dimensiTampil,
  opsiDimensi,
  type KunciRekap,
} from '@/shared/dashboard/rekap-filter';
import { teksDiSolid } from '@/shared/ui/kontras';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { KepalaLembar } from '@/shared/ui/sheet/KepalaLembar';
import { useWarna } from '@/shared/ui/tema';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { fmtAngka } from '@/shared/util/angka';

import { FilterDropdown } from './FilterDropdown';
import type { FilterRekap } from './use-rekap-filter';

interface Props {
  visible: boolean;
  onClose: () => void;
  filter: FilterRekap;
  accent: string;
}

/** A dropdown for each dimension. Every choice takes effect at once; the button at the foot only closes the sheet. */
export function FilterSheet({ visible, onClose, filter, accent }: Props) {
  const { gelap } = useWarna();
  const [terbuka, setTerbuka] = useState<KunciRekap | null>(null);
  const gulir = useRef<ScrollView>(null);
  const jumlahAktif = Object.keys(filter.pilihan).length;
  return (
    <BottomSheet visible={visible} onClose={onClose} maxHeightPct="88%">
      <KepalaLembar
        judul="Filter Data"
        keterangan={
          jumlahAktif > 0 ? `${jumlahAktif} filter aktif` : `${fmtAngka(filter.rows.length)} data pada periode ini`
        }
        ujung={
          jumlahAktif > 0 && <Tombol label="Reset" rupa="lembut" nada="netral" ukuran="kecil" onPress={filter.reset} />
        }
      />
      <ScrollView ref={gulir} style={gaya.gulir} contentContainerStyle={gaya.isi} keyboardShouldPersistTaps="handled">
        <SemuaDimensi
          filter={filter}
          accent={accent}
          terbuka={terbuka}
          onBuka={setTerbuka}
          onTerbuka={(y) => gulir.current?.scrollTo({ y })}
        />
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

interface DimensiProps extends Pick<Props, 'filter' | 'accent'> {
  terbuka: KunciRekap | null;
  onBuka: (key: KunciRekap | null) => void;
  /** Tells where the open dropdown begins. On a small phone its options would otherwise stay below the sheet's edge. */
  onTerbuka: (y: number) => void;
}

/** Counting the options takes a pass over all rows for each dimension, so it is done here, only while the sheet shows. */
function SemuaDimensi({ filter, accent, terbuka, onBuka, onTerbuka }: DimensiProps) {
  const { rows, pilihan, dimensions = DIMENSI_BAKU } = filter;
  const role = useAuth(({ user }) => user?.role);
  const dimensi = useMemo(
    () => dimensiTampil(dimensions, role).map((key) => ({ key, opsi: opsiDimensi(rows, key, pilihan) })),
    [dimensions, role, rows, pilihan],
  );
  return dimensi.map(({ key, opsi }) => (
    <View key={key} onLayout={({ nativeEvent }) => key === terbuka && onTerbuka(nativeEvent.layout.y)}>
      <FilterDropdown
        title={DIMENSI_REKAP[key].judul}
        formatLabel={DIMENSI_REKAP[key].label}
        accent={accent}
        options={opsi}
        selected={pilihan[key] ?? []}
        open={key === terbuka}
        onToggleOpen={() => onBuka(key === terbuka ? null : key)}
        onToggle={(nilai) => filter.alih(key, nilai)}
        onClear={() => filter.lepas(key)}
      />
    </View>
  ));
}

const gaya = StyleSheet.create({
  gulir: { flexGrow: 0, maxHeight: 560 },
  isi: { gap: spacing.md, paddingHorizontal: spacing.xl },
  terapkan: { marginHorizontal: spacing.xl, marginTop: spacing.xl },
});
