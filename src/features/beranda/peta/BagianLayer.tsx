import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { KotakCentang } from '@/shared/ui/Centang';
import { Lencana } from '@/shared/ui/Chip';
import { buatGaya } from '@/shared/ui/gaya';
import type { Ikon } from '@/shared/ui/ikon';
import { muatNanti } from '@/shared/ui/muat-nanti';
import { Sentuh } from '@/shared/ui/Sentuh';
import { KepalaLembar } from '@/shared/ui/sheet/KepalaLembar';
import { SheetScrollView } from '@/shared/ui/sheet/SheetScrollView';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { Titik } from '@/shared/ui/Titik';
import { spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { alihDiSet } from '@/shared/util/alih';

import { layerAktif, type LayerOption } from '../lapisan/aset/opsi';
import { countActiveFilter, type DimensiLayer, type LayerFilter, type LayerFilters } from '../saring/model';

/** What a sheet needs to narrow its layers. */
export interface SaringanLayer {
  filterDimensions?: DimensiLayer;
  /** The items of each layer before its filter. */
  filterData?: Readonly<Record<string, readonly object[]>>;
  filters?: LayerFilters;
  /** Gets what one layer is narrowed to now, which may be nothing. Without it there are no filter buttons. */
  onFilterChange?: (layer: string, filter: LayerFilter) => void;
}

export interface BagianLayerProps extends SaringanLayer {
  Icon: Ikon;
  title: string;
  options: readonly LayerOption[];
  /** The keys of the layers that are on. It may hold some that aren't offered. */
  selected: ReadonlySet<string>;
  onChange: (selected: ReadonlySet<string>) => void;
}

const LayerFilterModal = muatNanti(() =>
  import('../saring/LayerFilterModal').then((bagian) => bagian.LayerFilterModal),
);

const TANPA_ITEM: readonly object[] = [];

function teksJumlah({ options, selected, filters }: BagianLayerProps): string {
  const aktif = layerAktif(options, selected).length;
  if (aktif === 0) return 'Belum ada layer aktif';
  const saringan = options
    .filter(({ key }) => selected.has(key))
    .reduce((jumlah, { key }) => jumlah + countActiveFilter(filters?.[key]), 0);
  const tersedia = options.filter(({ disabled }) => !disabled).length;
  return `${aktif} dari ${tersedia} layer aktif${saringan > 0 ? ` · ${saringan} filter` : ''}`;
}

/** Switches the layers of a map on and off, and narrows each of them. */
export function BagianLayer(props: BagianLayerProps) {
  const { Icon, title, options, selected, onChange, filterDimensions, filterData, filters, onFilterChange } = props;
  const { slate } = useWarna();
  const [disaring, setDisaring] = useState<string | null>(null);
  const layerDisaring = options.find(({ key }) => key === disaring);
  const dimensi = (key: string) => (onFilterChange && filterDimensions?.[key]) || [];

  const alih = (key: string) => onChange(alihDiSet(selected, key));

  return (
    <>
      <KepalaLembar
        awal={<Icon size={16} color={slate[600]} />}
        judul={title}
        keterangan={teksJumlah(props)}
        ujung={<PilihSemua {...props} />}
      />
      <SheetScrollView showsVerticalScrollIndicator={false}>
        {options.map((layer, index) => (
          <BarisLayer
            key={layer.key}
            layer={layer}
            pertama={index === 0}
            aktif={!layer.disabled && selected.has(layer.key)}
            jumlahFilter={countActiveFilter(filters?.[layer.key])}
            onPress={() => alih(layer.key)}
            onSaring={
              selected.has(layer.key) && dimensi(layer.key).length > 0 ? () => setDisaring(layer.key) : undefined
            }
          />
        ))}
      </SheetScrollView>
      {layerDisaring && onFilterChange && (
        <LayerFilterModal
          title={layerDisaring.label}
          color={layerDisaring.color}
          dimensions={dimensi(layerDisaring.key)}
          items={filterData?.[layerDisaring.key] ?? TANPA_ITEM}
          value={filters?.[layerDisaring.key]}
          onApply={(filter) => onFilterChange(layerDisaring.key, filter)}
          onClose={() => setDisaring(null)}
        />
      )}
    </>
  );
}

/** Switches all layers on, or off when all of them are. Layers that aren't offered are switched off with either. */
function PilihSemua({ options, selected, onChange }: BagianLayerProps) {
  const tersedia = options.filter(({ disabled }) => !disabled);
  if (tersedia.length < 2) return null;
  const aktif = layerAktif(options, selected).length;
  const semua = aktif === tersedia.length;
  const keadaan = semua || (aktif > 0 && 'mixed');
  return (
    <Sentuh
      role="checkbox"
      aria-checked={keadaan}
      aria-label="Pilih semua layer"
      onPress={() => onChange(new Set(semua ? [] : tersedia.map(({ key }) => key)))}
      style={gayaTetap.semua}
    >
      <Text variant="label" warna="sekunder">
        Semua
      </Text>
      <KotakCentang aktif={keadaan} />
    </Sentuh>
  );
}

interface BarisLayerProps {
  layer: LayerOption;
  pertama: boolean;
  aktif: boolean;
  jumlahFilter: number;
  onPress: () => void;
  onSaring?: () => void;
}

function BarisLayer({ layer, pertama, aktif, jumlahFilter, onPress, onSaring }: BarisLayerProps) {
  const palet = useWarna();
  const gaya = gayaLayer(palet);
  const { label, desc, color, disabled } = layer;
  return (
    <View style={!pertama && gaya.bergaris}>
      <Sentuh role="checkbox" aria-checked={aktif} disabled={disabled} onPress={onPress} style={gayaTetap.baris}>
        <Titik warna={color ?? palet.pudar} />
        <View style={[gayaTetap.teks, onSaring && gayaTetap.disampingTombol]}>
          <View style={gayaTetap.judul}>
            <Text variant="isi" style={{ flexShrink: 1, fontWeight: aktif ? '600' : '500' }}>
              {label}
            </Text>
            {disabled && <Lencana label="SEGERA" />}
          </View>
          {desc ? <Text variant="keterangan">{desc}</Text> : null}
        </View>
        <KotakCentang aktif={aktif} />
      </Sentuh>
      {onSaring && (
        // It lies over the row, since a button can't stand inside another.
        <View style={gayaTetap.tempatTombol}>
          <Tombol
            label={jumlahFilter > 0 ? `Filter · ${jumlahFilter}` : 'Filter'}
            aria-label={`Filter ${label}`}
            rupa={jumlahFilter > 0 ? 'isi' : 'lembut'}
            ukuran="kecil"
            onPress={onSaring}
          />
        </View>
      )}
    </View>
  );
}

const gayaTetap = StyleSheet.create({
  semua: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  baris: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.lg,
    minHeight: 56,
    paddingHorizontal: spacing.xl,
    paddingVertical: spacing.md,
  },
  teks: { flex: 1, gap: 1 },
  disampingTombol: { marginRight: 92 },
  judul: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  tempatTombol: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    right: spacing.xl + 18 + spacing.lg,
    justifyContent: 'center',
    pointerEvents: 'box-none',
  },
});

const gayaLayer = buatGaya((palet) =>
  StyleSheet.create({ bergaris: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: palet.garis } }),
);
