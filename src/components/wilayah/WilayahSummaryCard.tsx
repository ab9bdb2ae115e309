import { StyleSheet, View } from 'react-native';

import { spacing } from '@/shared/ui/token';

import { belahJalur, jalurWilayah, type TingkatWilayah } from './jalur-wilayah';
import { PitaTempat, TeksPita } from './PitaTempat';

interface WilayahSummaryCardProps extends TingkatWilayah {
  /** From the form's point to the segment, when it is known. */
  jarakMeter?: number | null;
  onEdit?: () => void;
  /** Why the area can't be changed. */
  terkunci?: string;
}

/** The area that a form has, on one line. */
export function WilayahSummaryCard({ jarakMeter, onEdit, terkunci, ...wilayah }: WilayahSummaryCardProps) {
  const jalur = jalurWilayah(wilayah);
  return (
    <PitaTempat
      nama={wilayah.segmen || '—'}
      rincian={jalur !== '' && <Jalur jalur={jalur} />}
      jarakMeter={jarakMeter}
      terkunci={terkunci}
      onUbah={onEdit}
      labelKunci="Wilayah terkunci"
      labelUbah="Ubah wilayah"
    />
  );
}

/** Where the line is too short, the units at its front are cut: feeder and zone are what one checks. */
function Jalur({ jalur }: { jalur: string }) {
  const { depan, belakang } = belahJalur(jalur);
  return (
    <View accessible aria-label={jalur} style={gaya.jalur}>
      {depan !== '' && <TeksPita>{depan}</TeksPita>}
      <TeksPita style={gaya.belakang}>{belakang}</TeksPita>
    </View>
  );
}

const gaya = StyleSheet.create({
  jalur: { flexShrink: 1, flexDirection: 'row', gap: spacing.xs },
  belakang: { flexShrink: 0, maxWidth: '100%' },
});
