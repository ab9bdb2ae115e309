import { StyleSheet, View } from 'react-native';

import { ChipSelect } from '@/components/form/ChipSelect';
import {
  bacaEksekutor,
  EKSEKUTOR,
  eksekutorDipilih,
  eksekutorOtomatis,
  type Eksekutor,
} from '@/shared/laporan/eksekutor';
import { Lencana } from '@/shared/ui/Chip';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

interface LencanaEksekutorProps {
  nilai: unknown;
  size?: 'sm' | 'md';
  /** Shows nothing instead of a dash for a report without an executor. */
  sembunyikanKosong?: boolean;
}

export function LencanaEksekutor({ nilai, size = 'sm', sembunyikanKosong = false }: LencanaEksekutorProps) {
  const { biru, kuning } = useWarna();
  const jenis = bacaEksekutor(nilai);
  if (!jenis)
    return sembunyikanKosong ? null : (
      <Text variant="label" warna="pudar">
        —
      </Text>
    );
  const [skala, teks] = jenis === 'YANTEK' ? [biru, biru[700]] : [kuning, kuning[800]];
  return (
    <Lencana
      label={jenis}
      warna={teks}
      style={[gaya.lencana, { backgroundColor: skala[100], borderColor: skala[200] }]}
      gayaLabel={gaya[size]}
    />
  );
}

interface PilihEksekutorProps {
  role: string | null | undefined;
  value: string | null;
  onChange: (jenis: Eksekutor) => void;
  disabled?: boolean;
}

/** The executor field of a form. An admin chooses the executor; other users see the one that follows from their role. */
export function PilihEksekutor({ role, ...pilihan }: PilihEksekutorProps) {
  if (eksekutorDipilih(role)) return <ChipSelect options={EKSEKUTOR} fullWidth {...pilihan} />;
  const otomatis = eksekutorOtomatis(role);
  if (!otomatis) return null;
  return (
    <View style={gaya.otomatis}>
      <LencanaEksekutor nilai={otomatis} size="md" />
      <Text variant="keterangan">ditetapkan otomatis dari peran akun Anda</Text>
    </View>
  );
}

const gaya = StyleSheet.create({
  lencana: { borderWidth: 1 },
  sm: { fontSize: 9.5, lineHeight: 13, fontWeight: '700' },
  md: { fontSize: 11.5, fontWeight: '700' },
  otomatis: { alignItems: 'flex-start', gap: spacing.xs },
});
