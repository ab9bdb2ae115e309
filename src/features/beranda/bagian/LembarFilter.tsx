import { StyleSheet, View } from 'react-native';

import { KotakCentang } from '@/shared/ui/Centang';
import { Chip } from '@/shared/ui/Chip';
import { buatGaya } from '@/shared/ui/gaya';
import { Sentuh } from '@/shared/ui/Sentuh';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { KepalaLembar } from '@/shared/ui/sheet/KepalaLembar';
import { SheetScrollView } from '@/shared/ui/sheet/SheetScrollView';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { Titik } from '@/shared/ui/Titik';
import { radius, spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { alihDiSet } from '@/shared/util/alih';

import type { LayerOption } from '../lapisan/aset/opsi';
import { PRESET_OPTIONS } from '../lapisan/pekerjaan/preset';
import { adaFilter, semuaLayerNyala, type PilihanFilter } from './filter';
import { useTutupSendiri } from './use-tutup-sendiri';

/** Chooses which reports the home shows, and of which modules. */
export function LembarFilter({ onClose, ...pilihan }: PilihanFilter & { onClose: () => void }) {
  const { visible, tutup } = useTutupSendiri(onClose);
  const { preset, ubahPreset, accessiblePekerjaan, layerPekerjaan, ubahLayerPekerjaan } = pilihan;
  const semuaKey = () => new Set(accessiblePekerjaan.map(({ key }) => key));
  const isSemua = semuaLayerNyala(pilihan);

  function reset(): void {
    ubahPreset('semua');
    ubahLayerPekerjaan(semuaKey());
  }
  const alih = (key: string) => ubahLayerPekerjaan(alihDiSet(layerPekerjaan, key));

  return (
    <BottomSheet visible={visible} onClose={tutup}>
      <KepalaLembar
        judul="Filter"
        ujung={adaFilter(pilihan) && <Tombol rupa="lembut" ukuran="kecil" label="Reset" onPress={reset} />}
      />
      <SheetScrollView style={gaya.gulir} contentContainerStyle={gaya.isi}>
        <Text variant="rubrik" role="heading">
          PRESET LAPORAN
        </Text>
        <View style={gaya.preset}>
          {PRESET_OPTIONS.map(({ key, label }) => (
            <Chip key={key} label={label} terpilih={key === preset} onPress={() => ubahPreset(key)} style={gaya.chip} />
          ))}
        </View>
        <View style={gaya.judulLayer}>
          <Text variant="rubrik" role="heading">
            LAYER MODUL PEKERJAAN
          </Text>
          <Tombol
            rupa="polos"
            ukuran="kecil"
            label={isSemua ? 'Nonaktifkan Semua' : 'Pilih Semua'}
            onPress={() => ubahLayerPekerjaan(isSemua ? new Set() : semuaKey())}
          />
        </View>
        {accessiblePekerjaan.map((layer) => (
          <BarisLayer
            key={layer.key}
            layer={layer}
            aktif={layerPekerjaan.has(layer.key)}
            onPress={() => alih(layer.key)}
          />
        ))}
      </SheetScrollView>
    </BottomSheet>
  );
}

function BarisLayer({ layer, aktif, onPress }: { layer: LayerOption; aktif: boolean; onPress: () => void }) {
  const palet = useWarna();
  const warna = gayaBaris(palet);
  return (
    <Sentuh role="checkbox" aria-checked={aktif} onPress={onPress} style={[gaya.baris, aktif && warna.nyala]}>
      <Titik warna={layer.color ?? palet.redup} />
      <View style={gaya.teks}>
        <Text variant="label" numberOfLines={1}>
          {layer.label}
        </Text>
        {layer.desc ? (
          <Text variant="keterangan" numberOfLines={1}>
            {layer.desc}
          </Text>
        ) : null}
      </View>
      <KotakCentang aktif={aktif} />
    </Sentuh>
  );
}

const gayaBaris = buatGaya((palet) => StyleSheet.create({ nyala: { backgroundColor: palet.aksenTint } }));

const gaya = StyleSheet.create({
  gulir: { maxHeight: 560 },
  isi: { gap: spacing.xs, paddingHorizontal: spacing.xl },
  preset: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md, marginVertical: spacing.md },
  // Two in a row.
  chip: { flexGrow: 1, flexBasis: '45%' },
  judulLayer: { minHeight: 36, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  baris: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.lg,
    paddingHorizontal: spacing.lg,
    borderRadius: radius.lg,
  },
  teks: { flex: 1 },
});
