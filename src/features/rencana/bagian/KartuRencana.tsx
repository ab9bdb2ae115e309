import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { Lencana } from '@/shared/ui/Chip';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { selisihHari } from '@/shared/util/hari-teks';

import { barisKartu, lamaHari } from '../aturan';
import type { RencanaKerja } from '../rekaman';
import { warnaPekerjaan } from '../warna';

interface KartuRencanaProps {
  rencana: RencanaKerja;
  /** The day under which the plan is listed. */
  hari: string;
  /** Must keep its identity. */
  onPress: (rencana: RencanaKerja) => void;
}

export const KartuRencana = memo(function KartuRencana({ rencana, hari, onPress }: KartuRencanaProps) {
  const { permukaan, garis, abu } = useWarna();
  const { atas, bawah } = barisKartu(rencana);
  const lama = lamaHari(rencana);
  return (
    <Sentuh
      aria-label={`${atas}, ${bawah}`}
      onPress={() => onPress(rencana)}
      style={[gaya.kartu, { backgroundColor: permukaan, borderColor: garis }]}
    >
      <View style={[gaya.batang, { backgroundColor: warnaPekerjaan(rencana.pekerjaan) }]} />
      <View style={gaya.isi}>
        <Text variant="subjudul" numberOfLines={2}>
          {atas}
        </Text>
        <Text variant="keterangan" numberOfLines={1}>
          {bawah}
        </Text>
        {(lama > 1 || rencana.statusPadam === 'PADAM') && (
          <View style={gaya.lencana}>
            {lama > 1 && <Lencana label={`Hari ke-${selisihHari(hari, rencana.tanggalMulai) + 1} dari ${lama}`} />}
            {rencana.statusPadam === 'PADAM' && <Lencana nada="pending" label="PADAM" />}
          </View>
        )}
      </View>
      <ChevronRight size={16} color={abu[400]} />
    </Sentuh>
  );
});

const gaya = StyleSheet.create({
  kartu: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.lg,
    padding: spacing.lg,
    borderWidth: 1,
    borderRadius: radius.xl,
  },
  batang: { width: 4, alignSelf: 'stretch', borderRadius: radius.pill },
  isi: { flex: 1, gap: 2 },
  lencana: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm, marginTop: spacing.xs },
});
