import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { StyleSheet, View } from 'react-native';

import { useKendaliLayar } from '@/components/daftar/konteks-layar';
import { Tombol } from '@/shared/ui/Tombol';

import { JudulBagian } from './KartuDashboard';

/** Heads a dashboard's newest rows, with the way to the tab that has all of them. */
export function KepalaTerbaru() {
  const pindahTab = useKendaliLayar()?.pindahTab;
  return (
    <View style={gaya.kepala}>
      <JudulBagian>TERBARU</JudulBagian>
      <Tombol
        label="Lihat semua"
        rupa="polos"
        ukuran="kecil"
        Icon={ChevronRight}
        onPress={() => pindahTab?.('rekap')}
        style={gaya.semua}
      />
    </View>
  );
}

const gaya = StyleSheet.create({
  kepala: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  // The first row below begins right under it, and takes the touches there.
  semua: { flexDirection: 'row-reverse', minHeight: 44, marginVertical: -4, paddingRight: 0 },
});
