import { useMemo, useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';

import { Kartu } from '@/shared/ui/Kartu';
import { Modal } from '@/shared/ui/Modal';
import { SentuhDiLuar } from '@/shared/ui/SentuhDiLuar';
import { KepalaLembar } from '@/shared/ui/sheet/KepalaLembar';
import { useWarna } from '@/shared/ui/tema';
import { Titik } from '@/shared/ui/Titik';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';

import { CascadeDropdown } from './CascadeDropdown';
import { alihKaskade, lepasKaskade, opsiKaskade, type Saringan } from './kaskade';
import { countActiveFilter, type LayerFilter } from './model';
import { TIRAI_FILTER } from './warna';

export interface LayerFilterModalProps extends Saringan {
  /** The layer's name and colour. */
  title: string;
  color?: string;
  /** Where it starts from. Another object starts it anew, so don't make one for each drawing. */
  value?: LayerFilter;
  onApply: (filter: LayerFilter) => void;
  onClose: () => void;
}

const TANPA_FILTER: LayerFilter = {};

/**
 * Chooses what a layer of the map is narrowed to. Each dimension offers what the choices above it leave. Nothing changes
 * on the map before "Terapkan".
 */
export function LayerFilterModal(props: LayerFilterModalProps) {
  const { items, dimensions, title, color, value = TANPA_FILTER, onApply, onClose } = props;
  const [filter, setFilter] = useState(value);
  const [terbuka, setTerbuka] = useState<string | null>(null);
  const [asal, setAsal] = useState(value);
  if (asal !== value) {
    setAsal(value);
    setFilter(value);
    setTerbuka(null);
  }
  const saringan = useMemo(() => ({ items, dimensions }), [items, dimensions]);
  const opsi = useMemo(() => opsiKaskade(saringan, filter), [saringan, filter]);
  const aktif = countActiveFilter(filter);
  const palet = useWarna();
  const { height } = useWindowDimensions();
  return (
    <Modal transparent animationType="fade" onRequestClose={onClose}>
      <View style={gaya.tirai}>
        <SentuhDiLuar onSentuh={onClose} />
        <Kartu style={[gaya.kartu, { maxHeight: Math.round(height * 0.78) }]}>
          <KepalaLembar
            awal={<Titik warna={color ?? palet.netral} sisi={10} />}
            judul={`Filter ${title}`}
            keterangan={aktif === 0 ? 'Tidak ada filter — semua data tampil' : `${aktif} dimensi menyaring`}
            onTutup={onClose}
          />
          <ScrollView style={gaya.gulir} contentContainerStyle={gaya.isi}>
            {dimensions.map(({ key, label }) => (
              <CascadeDropdown
                key={key}
                title={label}
                options={opsi[key] ?? []}
                selected={filter[key] ?? []}
                open={key === terbuka}
                onToggleOpen={() => setTerbuka(key === terbuka ? null : key)}
                onToggle={(nilai) => setFilter(alihKaskade(saringan, filter, key, nilai))}
                onClear={() => setFilter(lepasKaskade(saringan, filter, key))}
              />
            ))}
          </ScrollView>
          <View style={gaya.kaki}>
            <Tombol
              label="Reset"
              rupa="polos"
              nada="netral"
              disabled={aktif === 0}
              onPress={() => setFilter(TANPA_FILTER)}
            />
            <Tombol
              label="Terapkan"
              style={gaya.terapkan}
              onPress={() => {
                onApply(filter);
                onClose();
              }}
            />
          </View>
        </Kartu>
      </View>
    </Modal>
  );
}

const gaya = StyleSheet.create({
  tirai: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    padding: spacing['2xl'],
    backgroundColor: TIRAI_FILTER,
  },
  kartu: { width: '100%', maxWidth: 440, padding: 0, paddingVertical: spacing.xl },
  gulir: { flexGrow: 0, flexShrink: 1 },
  isi: { gap: spacing.md, paddingHorizontal: spacing.xl },
  kaki: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    gap: spacing.lg,
    paddingTop: spacing.lg,
    paddingHorizontal: spacing.xl,
  },
  terapkan: { flex: 1, maxWidth: 220 },
});
