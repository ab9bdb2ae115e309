import ChevronLeft from 'lucide-react-native/icons/chevron-left';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { TEPI } from '@/components/daftar/ukuran';
import { PilihanSegmen } from '@/components/form/PilihanSegmen';
import { useSkalaHuruf } from '@/shared/ui/huruf';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { Tombol, TombolIkon } from '@/shared/ui/Tombol';

import { geser, judulKalender, keHariIni, sebulan, TAMPILAN, type Kalender, type Tampilan } from '../kalender';

const LABEL_TAMPILAN: Record<Tampilan, string> = { bulan: 'Bulan', minggu: 'Minggu', hari: 'Hari' };

/** What the names of the three views need beside each other. */
const LEBAR_PILIHAN = 180;

interface KepalaKalenderProps {
  kalender: Kalender;
  onUbah: (kalender: Kalender) => void;
  /** Stands beside the choice of view. */
  ujung?: ReactNode;
}

/** Chooses a month, a week or a day, and goes from one to the next. */
export function KepalaKalender({ kalender, onUbah, ujung }: KepalaKalenderProps) {
  const { tampilan, bulan, hari, hariIni } = kalender;
  const label = LABEL_TAMPILAN[tampilan];
  const skala = useSkalaHuruf();
  return (
    <>
      <View style={[gaya.baris, gaya.berlipat]}>
        <View style={{ flexGrow: 1, flexBasis: LEBAR_PILIHAN * skala }}>
          <PilihanSegmen
            lebar="100%"
            aria-label="Tampilan"
            options={TAMPILAN}
            value={tampilan}
            renderLabel={(satu) => LABEL_TAMPILAN[satu]}
            onChange={(satu) => onUbah({ ...kalender, tampilan: satu })}
          />
        </View>
        {ujung}
      </View>
      <View style={gaya.baris}>
        <TombolIkon Icon={ChevronLeft} label={`${label} sebelumnya`} onPress={() => onUbah(geser(kalender, -1))} />
        <Text variant="subjudul" role="heading" numberOfLines={1} style={gaya.judul}>
          {judulKalender(kalender)}
        </Text>
        {(hari !== hariIni || !sebulan(bulan, hariIni)) && (
          <Tombol label="Hari ini" rupa="lembut" ukuran="kecil" onPress={() => onUbah(keHariIni(kalender))} />
        )}
        <TombolIkon Icon={ChevronRight} label={`${label} berikutnya`} onPress={() => onUbah(geser(kalender, 1))} />
      </View>
    </>
  );
}

const gaya = StyleSheet.create({
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, paddingHorizontal: TEPI },
  berlipat: { flexWrap: 'wrap' },
  judul: { flex: 1, textAlign: 'center' },
});
